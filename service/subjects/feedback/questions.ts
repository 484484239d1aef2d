import { AddQuestionIsHelpNum, GetQuestionDetail, GetQuestionType, GetQuestios } from '../../../src/common/endpoints/feedback/questions'
import { answer, ok, okFields, refuse } from '../../machinery/answer'

const types = { 17: '账户问题', 18: '充值问题', 19: '预订&退改', 20: '发票问题' }

const questions = ([
  [17, '忘记密码怎么办？', '在登录页点击“忘记密码”，通过手机验证码设置新密码。也可以直接用验证码登录。'],
  [17, '如何切换到另一家企业？', '进入“我的”，点击头像打开“个人信息”，即可切换企业，无需重新登录。'],
  [18, '如何为企业账户充值？', '企业管理员可以在线充值，也可以银行转账后提交转账信息。'],
  [18, '银行转账后多久到账？', '提交转账信息后，财务会在一个工作日内审核，审核通过即到账。'],
  [19, '酒店订单可以取消吗？', '以订单上的取消规则为准：\n免费取消时限内，可在订单详情直接取消；\n超过时限，需要酒店同意。'],
  [19, '超出差旅标准的酒店、机票和火车票还可以预订吗？需要谁来审批？', '取决于贵公司的差旅政策：可以选择超标原因后提交审批，或由个人支付超出的部分。'],
  [20, '如何开具发票？', '企业管理员在“我的”中点击“开具发票”，选择订单和发票抬头后提交。'],
] as const).map(([type, Question, Answer], index) => ({ id: index + 1, type, Question, Answer, isCommon: index % 2 === 0 }))

const questionWithId = (id?: string) => questions.find(question => question.id === Number(id))
const noSuchQuestion = '问题不存在'

answer(GetQuestionType, () => okFields({ QuestionTypes: Object.entries(types).map(([id, TypeName]) => ({ TypeId: +id, TypeName })) }))

answer(GetQuestios, ({ TypeId }) => okFields({
  Questions: questions
    .filter(({ type, isCommon }) => (TypeId ? type === Number(TypeId) : isCommon))
    .map(({ id, Question }) => ({ QuestionId: id, QuestionName: Question })),
}))

answer(GetQuestionDetail, ({ QuestionId }) => {
  const question = questionWithId(QuestionId)
  return question ? okFields({ Question: question.Question, Answer: question.Answer }) : refuse(noSuchQuestion)
})

answer(AddQuestionIsHelpNum, ({ QuestionId }) => (questionWithId(QuestionId) ? ok() : refuse(noSuchQuestion)))
