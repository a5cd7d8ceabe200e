/*
 * Keeps one offered mission per account in Account.DailyMission and moves it through its day.
 * StartNewDayIfDue, run on sign-in, after a won mission or when called from outside, sets the new
 * end time and lets OfferMission draw an errand. The player may then accept it or swap it once,
 * and each victory in one of its battles opens the next. Ends decides whether the offer still
 * counts, so no timer is needed here.
 */
namespace Korvo.LocalServer;

using DailyMissions;

/// <summary>The daily mission: a series of battles that a citizen asks for. It ends at midnight.</summary>
static class DailyMissionRequests
{
    [View(RemoteEventName.daily_mission_quest)]
    static DailyMissionsDto GetDailyMission(Turn turn)
    {
        var daily = turn.Account.DailyMission;
        // Without an offer, or when the tables no longer hold its errand, the client gets an empty
        // mission.
        if (turn.FindErrand(daily.Errand) is not { } errand)
            return new();
        return new()
        {
            Id = daily.Id,
            VisualId = errand.Id,
            QuestName = errand.Name,
            Description = errand.Description,
            CampaignId = errand.Campaign,
            MissionConfig = errand.Battles,
            FinishTime = daily.Ends,
            PossibleItems = errand.PossibleItems,
            // Citizens have the same ids as their templates.
            CitizenUId = errand.Citizen,
            CitizenId = errand.Citizen,
            MessengerCitizenId = errand.Citizen,
            IsAccepted = daily.IsAccepted,
            IsRerolled = daily.IsRerolled,
        };
    }

    /// <summary>
    /// Accepts the daily mission. Sends only the states of its battles, because the client would lock all of them if it
    /// received the whole mission again.
    /// </summary>
    [Request(RemoteEventName.accept_daily_mission_quest)]
    static void AcceptMission(Turn turn, AcceptDailyMissionsModel request)
    {
        var daily = turn.Account.DailyMission;
        turn.Require(daily.Errand != null && daily.Ends > turn.UnixNow, "error_errand_gone");
        // OfferMission gives each offer a new id, so accepting one that has since been replaced is
        // refused.
        turn.Require(daily.Id == request.DailyMissionQuestId, "error_errand_gone");
        daily.IsAccepted = true;
        turn.Refresh(RemoteEventName.missions);
    }

    /// <summary>Offers another mission, once a day. The request is always empty, so its type has no meaning.</summary>
    [Request(RemoteEventName.reroll_daily_mission_quest)]
    static void RerollMission(Turn turn, WorkerSlotModel request)
    {
        var daily = turn.Account.DailyMission;
        turn.Require(daily.Errand != null && daily.Ends > turn.UnixNow, "error_errand_gone");
        turn.Require(!daily.IsRerolled, "error_errand_rerolled");
        turn.Require(turn.Account.Info.IsPremium, "error_needs_premium");

        // Ends stays as it is, so the replacement runs out at the same time as the mission it
        // replaces. Acceptance and finished battles of the old one are lost.
        OfferMission(turn);
        daily.IsRerolled = true;
    }

    [EventHandler]
    static void UnlockNextBattle(Turn turn, MissionWon won)
    {
        var battles = turn.Account.DailyMission.Battles;
        // Victories outside the daily mission find no entry and change nothing.
        var wonBattle = battles.Find(battle => battle.Tid == won.MissionId);
        if (wonBattle == null)
            return;

        wonBattle.Status = MissionState.Complete;
        // With the states Complete, Active, Close, winning the second battle gives Complete,
        // Complete, Active. After the last battle none is closed, so nothing opens.
        var firstLockedBattle = battles.Find(battle => battle.Status == MissionState.Close);
        if (firstLockedBattle != null)
            firstLockedBattle.Status = MissionState.Active;
        turn.Refresh(RemoteEventName.missions);
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => StartNewDayIfDue(turn);

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won) => StartNewDayIfDue(turn);

    public static void StartNewDayIfDue(Turn turn)
    {
        var daily = turn.Account.DailyMission;
        if (turn.UnixNow < daily.Ends || turn.Account.IsBot)
            return;
        // Ends is still in the past here, so the next call tries again once the player meets the
        // needs.
        if (!turn.Account.MeetsAll(turn.Content.Tables.Quests.DailyMissionNeeds))
            return;

        daily.Ends = turn.Tomorrow.ToUnixTimeSeconds();
        daily.IsRerolled = false;
        OfferMission(turn);
    }

    static void OfferMission(Turn turn)
    {
        var daily = turn.Account.DailyMission;
        // The previous errand must be read before the next line overwrites it, so that PickErrand
        // can avoid repeating it.
        var errand = turn.PickErrand(turn.Content.Tables.Quests.DailyMissions, lastId: daily.Errand);
        // If no errand fits, Errand is null and the battles are empty. Accepting and rerolling are
        // then refused, and the next draw waits until Ends has passed.
        daily.Errand = errand?.Id;
        daily.Id = turn.Account.CreateUid();
        daily.IsAccepted = false;
        daily.Battles =
            errand?.Battles.ConvertAll(battle => new AccountMission { Tid = battle.Id, Type = battle.MissionType })
            ?? [];
        // Only the first battle starts open; UnlockNextBattle opens the others in list order.
        if (daily.Battles.Count > 0)
            daily.Battles[0].Status = MissionState.Active;
        turn.Refresh(RemoteEventName.daily_mission_quest, RemoteEventName.citizens);
    }
}
