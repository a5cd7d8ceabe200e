/*
 * Lists quests by id and current count. The client's quests come from the global container and not
 * from the player passed in; the server's come from the account. Both sides join story and daily
 * quests into one sequence.
 */
namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.LocalServer;

/// <summary>Checks that client and server agree on the progress of each open quest.</summary>
sealed class QuestConsistencyCheck : IConsistencyCheck
{
    static QuestData Quests => Engine.Game.GlobalContainer.Resolve<QuestData>();

    /// <summary>
    /// Daily quests are read from their own categories, and OfType skips categories of other kinds.
    /// </summary>
    public IEnumerable<string> DescribeClientState(Player player) =>
        [
            .. Quests.AllQuests.Select(quest => $"{quest.QuestId} at {quest.QuestCurrentCount}"),
            .. Quests
                .QuestCategories.Values.OfType<DailyQuestCategory>()
                .SelectMany(day => day.DailyQuests)
                .Select(quest => $"{quest.QuestId} at {quest.QuestCurrentCount}"),
        ];

    /// <summary>
    /// Collected quests are left out here, by status; the client query has no such filter.
    /// </summary>
    public IEnumerable<string> DescribeServerState(Account account) =>
        account
            .StoryQuests.Concat(account.QuestDay.Quests)
            .Where(quest => quest.Status != QuestStatus.Collected)
            .Select(quest => $"{quest.QuestId} at {quest.Count}");
}
