namespace Korvo.Workshop;

using Korvo.Game.DTO;
using Korvo.Game.DTO.Quests;
using Korvo.LocalServer;
using Korvo.Protocol;

/// <summary>
/// The player has completed all lessons, and all quests that match his progress. He can still collect the last of them
/// and one daily quest, and another daily quest is half done.
/// </summary>
sealed class QuestSeeder : ISeeder
{
    /// <summary>After friends and clans, because some quests require them.</summary>
    public int Order => 63;

    public void SeedMiddleGame(Turn turn) => CompleteQuests(turn, points: 20);

    public void SeedLateGame(Turn turn) => CompleteQuests(turn, points: 60);

    static void CompleteQuests(Turn turn, int points)
    {
        var quests = turn.Account.StoryQuests;
        var tables = turn.Content.Tables.Quests;
        var lessons = tables.Story.FindAll(template => template.Lesson != null);
        quests.AddRange(lessons.ConvertAll(CreateCollectedQuest));
        while (tables.Story.Find(template => CanBeCompleted(turn, template)) is { } template)
        {
            var openQuest = quests.Find(quest => quest.QuestId == template.Id);
            if (openQuest != null)
                openQuest.Status = QuestStatus.Collected;
            else
                quests.Add(CreateCollectedQuest(template));
        }

        var lastCollected = quests.FindLast(quest => quest.Status == QuestStatus.Collected);
        lastCollected.Status = QuestStatus.Completed;
        lastCollected.Count = tables.Story.Find(template => template.Id == lastCollected.QuestId).Target.RequiredCount;

        var day = turn.Account.QuestDay;
        day.Points = points;
        QuestStatus[] statuses = [QuestStatus.Collected, QuestStatus.Completed, QuestStatus.Started];
        foreach (var (quest, status) in day.Quests.Zip(statuses))
        {
            long required = tables.Daily.Find(template => template.Id == quest.QuestId).Target.RequiredCount;
            quest.Status = status;
            quest.Count = status == QuestStatus.Started ? required / 2 : required;
        }

        PlayerQuest CreateCollectedQuest(StoryQuestTemplate template) =>
            new()
            {
                Id = turn.Account.CreateUid(),
                QuestId = template.Id,
                Status = QuestStatus.Collected,
            };
    }

    /// <summary>Whether the player could have completed a quest by now, and has not done so yet.</summary>
    static bool CanBeCompleted(Turn turn, StoryQuestTemplate template)
    {
        var collectedIds = turn
            .Account.StoryQuests.Where(quest => quest.Status == QuestStatus.Collected)
            .Select(quest => quest.QuestId)
            .ToList();
        return !collectedIds.Contains(template.Id)
            && template.After.TrueForAll(collectedIds.Contains)
            && turn.Account.MeetsAll(template.Needs)
            && HasReachedTarget(turn, template);
    }

    static bool HasReachedTarget(Turn turn, StoryQuestTemplate template)
    {
        if (template.Target is CraftQuest craft)
            return turn.Account.KnowsRecipe(craft.RecipeTemplateId);
        if (template.Target is SellItemQuest or EquipQuest)
            return true;

        // The player is assumed to have reached every statistic by now, except the numbers of friends and clans.
        bool isStatistic = template.Counts != null;
        if (isStatistic && template.Counts is not ("friends" or "clans"))
            return true;
        return turn.Account.FindProgress(template, turn.Config) >= template.Target.RequiredCount;
    }
}
