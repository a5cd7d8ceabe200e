namespace Korvo.LocalServer;

using Korvo.Const;
using Korvo.Protocol;

/// <summary>Some events have their own map region and currency. Both are reset for each run of the event.</summary>
static class EventRegions
{
    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => turn.UpdateEventRegions();

    [EventHandler]
    static void OnLevelReached(Turn turn, LevelReached level) => turn.UpdateEventRegions();

    /// <summary>Also exchanges the event currency from a battle that has ended after its event.</summary>
    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won) => turn.UpdateEventRegions();

    /// <summary>Whether the event of this mission has ended, which can happen during the battle.</summary>
    public static bool IsClosedEventMission(this Turn turn, MissionDTO mission) =>
        mission.MissionType is MissionTypes.EVENT_MISSION or MissionTypes.EVENT_MISSION_BOSS
        && turn.Account.GetMissionState(mission.Id) == MissionState.Close;

    /// <summary>Whether the mission is in the region of an event that is not running now.</summary>
    public static bool IsEventOver(this Turn turn, MissionDTO mission) =>
        turn.Content.Tables.Shop.Events.Exists(timedEvent =>
            timedEvent.Region != null
            && GetMissionIds(turn, timedEvent).Contains(mission.Id)
            && turn.GetEventStartTime(timedEvent) == 0
        );

    public static void UpdateEventRegions(this Turn turn)
    {
        if (turn.Account.IsBot)
            return;
        foreach (var timedEvent in turn.Content.Tables.Shop.Events.Where(timedEvent => timedEvent.Region != null))
        {
            var begun = turn.GetEventStartTime(timedEvent);
            var known = turn.Account.Shop.Regions;
            if (known.GetValueOrDefault(timedEvent.Id) != begun)
            {
                CloseRegion(turn, timedEvent);
                if (begun == 0)
                    known.Remove(timedEvent.Id);
                else
                {
                    known[timedEvent.Id] = begun;
                    turn.UnlockMission(GetRegion(turn, timedEvent).Campaign[0].MissionInfos[0].Id);
                }
            }
            if (begun == 0)
                ExchangeEventMoney(turn, timedEvent);
        }
    }

    static void CloseRegion(Turn turn, TimedEvent timedEvent)
    {
        var battles = GetMissionIds(turn, timedEvent).ToHashSet();
        foreach (var mission in turn.Account.Missions.Where(mission => battles.Contains(mission.Tid)))
        {
            mission.Status = MissionState.Close;
            mission.OpenTime = 0;
        }
        foreach (var good in turn.Content.Tables.Shop.Goods.Where(good => good.During == timedEvent.Id))
            turn.Account.Shop.Bought.Remove(good.Record.StoreKey);
        turn.Refresh(RemoteEventName.missions, RemoteEventName.premium_store);
    }

    /// <summary>Takes the remaining event currency from the player, and sends him coins for it by letter.</summary>
    static void ExchangeEventMoney(Turn turn, TimedEvent timedEvent)
    {
        if (turn.Account.CountItems(timedEvent.Money) is not (> 0 and var left))
            return;
        turn.Pay(ItemType.COIN.Of(timedEvent.Money, left));
        turn.SendLetter(
            timedEvent.Letter,
            [ItemType.COIN.Of("soft", left * turn.Config.GetCurrencyConfig(timedEvent.Money).SellCost)],
            left
        );
    }

    static IEnumerable<string> GetMissionIds(Turn turn, TimedEvent timedEvent) =>
        GetRegion(turn, timedEvent).Campaign.SelectMany(campaign => campaign.MissionInfos).Select(battle => battle.Id);

    static MapRegionDto GetRegion(Turn turn, TimedEvent timedEvent) =>
        turn.Config.MapRegions.First(region => region.Id == timedEvent.Region);
}
