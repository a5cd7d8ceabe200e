namespace Korvo.LocalServer;

/// <summary>What the player is given to do.</summary>
static class QuestRequests
{
    /// <summary>The client sets a timer for the next day, so that has to lie ahead even without quests.</summary>
    [View(RemoteEventName.quest_list)]
    static QuestListDto Quests(Turn turn) => new()
    {
        DailyUpdateTime = new DateTimeOffset(turn.Now.UtcDateTime.Date.AddDays(1)).ToUnixTimeSeconds(),
        ResetPrice = [], Quests = [], PromotionQuests = [],
    };
}
