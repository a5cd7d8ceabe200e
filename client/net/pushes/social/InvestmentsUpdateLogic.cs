namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Takes the player's investments.</summary>
public sealed class InvestmentsUpdateLogic(AsyncDeserialize deserialize, InvestmentsController investments)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ClanInvestmentsModel>(jsonObject, record => investments.Update(record.ClanInvestments));
}
