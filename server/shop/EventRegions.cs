namespace Korvo.LocalServer;

using Korvo.Const;
using Korvo.Protocol;

/// <summary>Some events have their own map region and currency. Both are reset for each run of the event.</summary>
static class EventRegions
{
    [EventHandler]
    static void LookIn(Turn turn, PlayerArrived arrived) => turn.FollowEvents();

    [EventHandler]
    static void Grown(Turn turn, LevelReached level) => turn.FollowEvents();

    /// <summary>A battle can end after its event and still give event currency, which is then exchanged too.</summary>
    [EventHandler]
    static void Won(Turn turn, MissionWon won) => turn.FollowEvents();

    /// <summary>Whether the event of this mission has ended, which can happen during the battle.</summary>
    public static bool HasGoneWithItsEvent(this Turn turn, MissionDTO mission) =>
        mission.MissionType is MissionTypes.EVENT_MISSION or MissionTypes.EVENT_MISSION_BOSS
        && turn.Account.StateOf(mission.Id) == MissionState.Close;

    /// <summary>Whether the mission is in the region of an event that is not running now.</summary>
    public static bool IsEventOver(this Turn turn, MissionDTO mission) =>
        turn.Content.Rules.Shop.Events.Exists(shown =>
            shown.Region != null && BattlesOf(turn, shown).Contains(mission.Id) && turn.BeganAt(shown) == 0
        );

    public static void FollowEvents(this Turn turn)
    {
        if (turn.Account.IsBot)
            return;
        foreach (var shown in turn.Content.Rules.Shop.Events.Where(shown => shown.Region != null))
        {
            var begun = turn.BeganAt(shown);
            var known = turn.Account.Shop.Regions;
            if (known.GetValueOrDefault(shown.Id) != begun)
            {
                CloseRegion(turn, shown);
                if (begun == 0)
                    known.Remove(shown.Id);
                else
                {
                    known[shown.Id] = begun;
                    turn.Reach(RegionOf(turn, shown).Campaign[0].MissionInfos[0].Id);
                }
            }
            if (begun == 0)
                Exchange(turn, shown);
        }
    }

    static void CloseRegion(Turn turn, TimedEvent shown)
    {
        var battles = BattlesOf(turn, shown).ToHashSet();
        foreach (var mission in turn.Account.Missions.Where(mission => battles.Contains(mission.Tid)))
        {
            mission.Status = MissionState.Close;
            mission.OpenTime = 0;
        }
        foreach (var good in turn.Content.Rules.Shop.Goods.Where(good => good.During == shown.Id))
            turn.Account.Shop.Bought.Remove(good.Record.StoreKey);
        turn.Refresh(RemoteEventName.missions, RemoteEventName.premium_store);
    }

    /// <summary>Takes the remaining event currency from the player, and sends him coins for it by letter.</summary>
    static void Exchange(Turn turn, TimedEvent shown)
    {
        if (turn.Account.Count(shown.Money) is not (> 0 and var left))
            return;
        turn.Pay(ItemType.COIN.Of(shown.Money, left));
        turn.PostLetter(
            shown.Letter,
            [ItemType.COIN.Of("soft", left * turn.Config.GetCurrencyConfig(shown.Money).SellCost)],
            left
        );
    }

    static IEnumerable<string> BattlesOf(Turn turn, TimedEvent shown) =>
        RegionOf(turn, shown).Campaign.SelectMany(campaign => campaign.MissionInfos).Select(battle => battle.Id);

    static MapRegionDto RegionOf(Turn turn, TimedEvent shown) =>
        turn.Config.MapRegions.First(region => region.Id == shown.Region);
}
