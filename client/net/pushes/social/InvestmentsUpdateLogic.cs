/*
 * Hands the pushed ClanInvestments to InvestmentsController.Update; the clan-wide progress reaches
 * the controller through ClanInvestmentsUpdateLogic.
 */
namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

public sealed class InvestmentsUpdateLogic(AsyncDeserialize deserialize, InvestmentsController investments)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ClanInvestmentsModel>(jsonObject, record => investments.Update(record.ClanInvestments));
}
