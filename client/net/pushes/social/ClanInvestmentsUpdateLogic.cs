namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Takes what the player's clan has made of its investments.</summary>
public sealed class ClanInvestmentsUpdateLogic(AsyncDeserialize deserialize, InvestmentsController investments)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ClanInvestmentsListModel>(jsonObject, investments.UpdateClanInvestmentsData);
}
