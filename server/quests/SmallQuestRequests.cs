namespace Korvo.LocalServer;

using Korvo.Game.SmallQuests;

/// <summary>
/// The small quests: now and then, a citizen asks for a single battle. After the battle is won or refused, the citizen
/// leaves. Another citizen appears some time later.
/// </summary>
static class SmallQuestRequests
{
    [View(RemoteEventName.small_quest)]
    static SmallQuestDTO GetSmallQuest(Turn turn)
    {
        var quest = turn.Account.SmallQuest;
        if (turn.FindErrand(quest.Errand) is not { } errand)
            return new();
        return new()
        {
            Id = quest.Id,
            VisualId = errand.Id,
            MissionConfig = errand.Battles[0],
            QuestName = errand.Name,
            Description = errand.Description,
            // Citizens have the same ids as their templates.
            CitizenId = errand.Citizen,
            CitizenUId = errand.Citizen,
            ImageTop = errand.Battles[0].ImageBanner,
            Cost = errand.Battles[0].Price,
            PossibleItems = errand.PossibleItems,
        };
    }

    [Request(RemoteEventName.small_quest_reject)]
    static void RejectQuest(Turn turn, RejectSmallQuestModel request)
    {
        var quest = turn.Account.SmallQuest;
        turn.Require(quest.Errand != null && quest.Id == request.questId, "error_errand_gone");
        RemoveQuest(turn, pauseSeconds: turn.Content.Tables.Quests.SmallQuestRestRefused);
    }

    [EventHandler]
    static void OnMissionWon(Turn turn, MissionWon won)
    {
        var errand = turn.FindErrand(turn.Account.SmallQuest.Errand);
        bool isQuestBattle = errand != null && errand.Battles.Exists(battle => battle.Id == won.MissionId);
        if (isQuestBattle)
            RemoveQuest(turn, pauseSeconds: turn.Content.Tables.Quests.SmallQuestRest);
        else
            OfferFirstQuest(turn);
    }

    [EventHandler]
    static void OnPlayerSignedIn(Turn turn, PlayerSignedIn signedIn) => OfferFirstQuest(turn);

    /// <summary>Offers the player's first quest, if he meets the requirements. A timer offers all later ones.</summary>
    static void OfferFirstQuest(Turn turn)
    {
        bool hadQuest = turn.Account.SmallQuest.Id != null;
        if (!hadQuest)
            OfferQuest(turn);
    }

    static void RemoveQuest(Turn turn, int pauseSeconds)
    {
        turn.Account.SmallQuest.Errand = null;
        turn.Schedule(turn.Now.AddSeconds(pauseSeconds), OfferQuest);
        turn.Refresh(RemoteEventName.small_quest, RemoteEventName.citizens);
    }

    [TimerHandler("small_quest_comes")]
    static void OfferQuest(Turn turn)
    {
        var tables = turn.Content.Tables.Quests;
        var quest = turn.Account.SmallQuest;
        if (turn.Account.IsBot || !turn.Account.MeetsAll(tables.SmallQuestNeeds))
            return;
        var errand = turn.PickErrand(tables.SmallQuests, quest.Last);
        if (errand == null)
        {
            // Tries again later, because the player's progress or an update can bring a quest that suits him. Without
            // content, there is no rest, and a timer must not start itself again at once.
            if (tables.SmallQuestRest > 0)
                turn.Schedule(turn.Now.AddSeconds(tables.SmallQuestRest), OfferQuest);
            return;
        }

        quest.Errand = errand.Id;
        quest.Last = errand.Id; // still known when the citizen has left
        quest.Id = turn.Account.CreateUid();
        turn.Refresh(RemoteEventName.small_quest, RemoteEventName.citizens);
    }
}
