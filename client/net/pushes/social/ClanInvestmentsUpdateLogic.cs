namespace Korvo.Net;

using Korvo.Core;
using Korvo.Remote;
using Korvo.Social;

/// <summary>Receives how many members of the clan have completed each investment.</summary>
public sealed class ClanInvestmentsUpdateLogic(AsyncDeserialize deserialize, InvestmentsController investments)
    : IClientLogic
{
    public void Event(string jsonObject) =>
        deserialize.Convert<ClanInvestmentsListModel>(jsonObject, investments.UpdateClanInvestmentsData);
}
