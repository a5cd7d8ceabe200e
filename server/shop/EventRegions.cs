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
        // Bots never visit the map.
        if (turn.Account.IsBot)
            return;

        foreach (var timedEvent in turn.Content.Tables.Shop.Events.Where(timedEvent => timedEvent.Region != null))
        {
            long startTime = turn.GetEventStartTime(timedEvent);
            bool isRunning = startTime != 0;
            var knownStartTimes = turn.Account.Shop.Regions;

            if (knownStartTimes.GetValueOrDefault(timedEvent.Id) != startTime)
            {
                ResetRegion(turn, timedEvent);
                if (isRunning)
                {
                    knownStartTimes[timedEvent.Id] = startTime;
                    turn.UnlockMission(GetRegion(turn, timedEvent).Campaign[0].MissionInfos[0].Id);
                }
                else
                    knownStartTimes.Remove(timedEvent.Id);
            }

            // Not only when the event ends: a battle can end later, and still bring event currency.
            if (!isRunning)
                ExchangeEventMoney(turn, timedEvent);
        }
    }

    /// <summary>Closes all missions of the event, and forgets how many of its goods the player has bought.</summary>
    static void ResetRegion(Turn turn, TimedEvent timedEvent)
    {
        var missionIds = GetMissionIds(turn, timedEvent).ToHashSet();
        foreach (var mission in turn.Account.Missions.Where(mission => missionIds.Contains(mission.Tid)))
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
        long amount = turn.Account.CountItems(timedEvent.Money);
        if (amount <= 0)
            return;

        turn.Pay(ItemType.COIN.Of(timedEvent.Money, amount));
        long coins = amount * turn.Config.GetCurrencyConfig(timedEvent.Money).SellCost;
        // The text of the letter names the exchanged amount.
        turn.SendLetter(timedEvent.Letter, [ItemType.COIN.Of("soft", coins)], amount);
    }

    static IEnumerable<string> GetMissionIds(Turn turn, TimedEvent timedEvent) =>
        GetRegion(turn, timedEvent).Campaign.SelectMany(campaign => campaign.MissionInfos).Select(battle => battle.Id);

    static MapRegionDto GetRegion(Turn turn, TimedEvent timedEvent) =>
        turn.Config.MapRegions.First(region => region.Id == timedEvent.Region);
}
