namespace Korvo.Tests.Server;

using Korvo.Game.Player;
using Korvo.LocalServer;
using Korvo.Remote;

/// <summary>Gives the swindler what it takes to invest, and to ask his clan for aid.</summary>
static class AidLeads
{
    public static readonly Dictionary<RemoteEventName, Func<Turn, IRemoteData>> All = new()
    {
        [RemoteEventName.clan_investment_donate] = turn =>
        {
            turn.Grant(ItemType.BUILD.Of("house_townhall", 6));
            turn.GrantBeyondLimits(ItemType.COIN.Of("soft", 50_000));
            return new StageInvestmentRequestDto { TemplateId = "invest_wagons", Type = ClanInvestmentDonationType.STAGE, Value = 1 };
        },
    };
}
