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
        var given = turn.Account.StoryQuests;
        var tables = turn.Content.Tables.Quests;
        var lessons = tables.Story.FindAll(quest => quest.Lesson != null);
        given.AddRange(lessons.ConvertAll(CreateCollectedQuest));
        while (tables.Story.Find(quest => CanBeCompleted(turn, quest)) is { } done)
            if (given.Find(quest => quest.QuestId == done.Id) is { } open)
                open.Status = QuestStatus.Collected;
            else
                given.Add(CreateCollectedQuest(done));
        var last = given.FindLast(quest => quest.Status == QuestStatus.Collected);
        last.Status = QuestStatus.Completed;
        last.Count = tables.Story.Find(template => template.Id == last.QuestId).Target.RequiredCount;

        var day = turn.Account.QuestDay;
        day.Points = points;
        QuestStatus[] stages = [QuestStatus.Collected, QuestStatus.Completed, QuestStatus.Started];
        foreach (var (quest, stage) in day.Quests.Zip(stages))
        {
            long required = tables.Daily.Find(template => template.Id == quest.QuestId).Target.RequiredCount;
            quest.Status = stage;
            quest.Count = stage == QuestStatus.Started ? required / 2 : required;
        }

        PlayerQuest CreateCollectedQuest(StoryQuestTemplate quest) =>
            new()
            {
                Id = turn.Account.CreateUid(),
                QuestId = quest.Id,
                Status = QuestStatus.Collected,
            };
    }

    static bool CanBeCompleted(Turn turn, StoryQuestTemplate quest)
    {
        var collected = turn
            .Account.StoryQuests.Where(given => given.Status == QuestStatus.Collected)
            .Select(given => given.QuestId)
            .ToList();
        return !collected.Contains(quest.Id)
            && quest.After.TrueForAll(collected.Contains)
            && turn.Account.MeetsAll(quest.Needs)
            && quest.Target switch
            {
                CraftQuest craft => turn.Account.KnowsRecipe(craft.RecipeTemplateId),
                SellItemQuest or EquipQuest => true,
                // Friends and clans are counted. The player is assumed to have reached every other number by now.
                _ when quest.Counts is not (null or "friends" or "clans") => true,
                _ => turn.Account.FindProgress(quest, turn.Config) >= quest.Target.RequiredCount,
            };
    }
}
