namespace Korvo.LocalServer;

using Korvo.Const.Battle;
using Korvo.Game.DTO.Quests;

/// <summary>
/// The story quests, including the lessons of the tutorial. A quest starts when the player has collected the rewards of
/// the quests before it.
/// </summary>
static class StoryQuestRequests
{
    [View(RemoteEventName.quest_list)]
    static QuestListDto GetQuests(Turn turn) =>
        new()
        {
            DailyUpdateTime = turn.Tomorrow.ToUnixTimeSeconds(),
            ResetPrice = [],
            PromotionQuests = [],
            QuestButtonEnabled = !turn.IsBeforeStory(),
            Quests =
            [
                .. from given in turn.Account.StoryQuests
                where given.Status != QuestStatus.Collected
                let template = FindTemplate(turn, given)
                where template != null
                select CreateQuestDto(turn, given, template),
            ],
        };

    /// <summary>Collects a reward. Some clients send this several times, so a repetition is not an error.</summary>
    [Request(RemoteEventName.quest_complete, RepliesWithChanges = true)]
    static QuestCollectModel CollectReward(Turn turn, SimpleStringDto request)
    {
        var (quest, template) = GetQuest(turn, request.Data);
        if (quest.Status == QuestStatus.Collected)
            return new() { Reward = [] };

        if (quest.Status != QuestStatus.Completed)
        {
            // With this request, the client also reports the end of some quests. The server checks what it can.
            bool isAtTarget = quest.Count == template.Target.RequiredCount || IsKnownOnlyToClient(template);
            turn.Require(template.IsDoneByClient && isAtTarget, "error_quest_not_done");

            // For a lesson, the client sends a second request to collect the reward.
            if (template.Lesson != null)
            {
                quest.Status = QuestStatus.Completed;
                turn.Refresh(RemoteEventName.quest_list);
                return new() { Reward = [] };
            }
        }

        quest.Status = QuestStatus.Collected;
        turn.Refresh(RemoteEventName.quest_list);
        var reward = turn.GrantBeyondLimits(template.Gives);
        turn.Publish(new StoryQuestCollected(quest.QuestId));
        return new() { Reward = reward };
    }

    /// <summary>Completes a quest whose target only the client can check.</summary>
    [Request(RemoteEventName.quest_player_event)]
    static QuestCollectModel CompleteClientQuest(Turn turn, SimpleStringDto request)
    {
        var (quest, template) = GetQuest(turn, request.Data);
        turn.Require(IsKnownOnlyToClient(template));
        if (quest.Status == QuestStatus.Started)
            SetProgress(turn, quest, template, template.Target.RequiredCount, canComplete: true);
        return new() { Reward = [] };
    }

    /// <summary>Whether the server cannot check the target of a quest.</summary>
    static bool IsKnownOnlyToClient(StoryQuestTemplate template) =>
        template.Target.Type == QuestTargetType.player_event && template.Counts == null;

    /// <summary>Updates the quests after each event, when all other handlers have run.</summary>
    [EventHandler(RunsLast = true)]
    static void UpdateQuests(Turn turn, DomainEvent domainEvent)
    {
        var account = turn.Account;
        // The turn of the realm has no account.
        if (account == null || account.IsBot)
            return;

        CountForLaterQuests(turn, domainEvent);
        foreach (var quest in account.StoryQuests.FindAll(quest => quest.Status == QuestStatus.Started))
        {
            var template = FindTemplate(turn, quest);
            if (template == null)
                continue;

            long? stateProgress = account.FindProgress(template, turn.Config);
            long count = stateProgress ?? quest.Count + turn.GetProgressFromEvent(template.Target, domainEvent);
            // Usually only the client completes a lesson, but it may have been closed before it could do so. Therefore
            // the next sign-in completes a lesson that has reached its target.
            bool canComplete = !template.IsDoneByClient || domainEvent is PlayerSignedIn;
            SetProgress(turn, quest, template, count, canComplete);
        }

        bool mayOpenQuests =
            domainEvent
            is PlayerSignedIn
                or StoryQuestCollected
                or MissionWon
                or LevelReached
                or HouseUpgraded
                or TechnologyLearned;
        if (mayOpenQuests)
            AddUnlockedQuests(turn, domainEvent);
    }

    /// <summary>
    /// Counts what the player does for quests that he does not have yet. Lessons are left out, because they could be
    /// completed before they are shown.
    /// </summary>
    static void CountForLaterQuests(Turn turn, DomainEvent domainEvent)
    {
        var account = turn.Account;
        var progress = account.EarlyQuestProgress;

        // Quests that depend on a statistic read it when they start. Only the numbers of friends, clans and busy workers
        // can decrease until then, so their highest values are stored. These events increase them.
        bool increasesSuchStatistic = domainEvent is FriendAdded or ClanJoined or EfficiencyChanged;
        var givenQuests = account.StoryQuests.Select(quest => quest.QuestId).ToHashSet();
        foreach (var template in turn.Content.Tables.Quests.Story)
        {
            if (template.Lesson != null || givenQuests.Contains(template.Id))
                continue;

            string? statistic = template.Counts;
            long oldCount = progress.GetValueOrDefault(template.Id);
            long newCount = oldCount;
            // Gear and what was put on it can be lost before the quest starts, and technologies can be reset.
            bool canBeLost = template.Target is EquipQuest or TechnologyQuest;
            if (canBeLost && account.FindProgress(template, turn.Config) is { } current)
                newCount = Math.Max(oldCount, current);
            else if (statistic == null)
                newCount += turn.GetProgressFromEvent(template.Target, domainEvent);
            else if (increasesSuchStatistic)
                newCount = Math.Max(oldCount, account.GetStatistic(statistic));

            if (newCount > oldCount)
                progress[template.Id] = newCount;
        }
    }

    static void AddUnlockedQuests(Turn turn, DomainEvent domainEvent)
    {
        var quests = turn.Account.StoryQuests;
        foreach (var template in turn.Content.Tables.Quests.Story)
        {
            if (quests.Exists(quest => quest.QuestId == template.Id) || !turn.Account.MeetsAll(template.Needs))
                continue;
            if (template.Lesson != null && !turn.Account.Tutorial.HasBegun)
                continue;
            if (!template.After.TrueForAll(before => HasFinishedQuest(turn, before)))
                continue;

            var quest = new PlayerQuest { Id = turn.Account.CreateUid(), QuestId = template.Id };
            quests.Add(quest);

            // A new feature opens with a victory, a level and so on. If its lesson only starts at a sign-in or, for mere
            // news, after another quest, the player may have had the feature for some time. He then needs no lesson.
            bool mayKnowFeature =
                domainEvent is PlayerSignedIn
                || domainEvent is StoryQuestCollected && template.Lesson is { IsOnlyNews: true };
            bool isAboutLaterFeature = template.Lesson is { IsLater: true };
            if (isAboutLaterFeature && mayKnowFeature)
            {
                quest.Status = QuestStatus.Collected;
                continue;
            }

            if (template.Lesson != null)
                turn.GrantBeyondLimits(template.Lesson.Brings);
            long count = turn.Account.GetInitialProgress(template, turn.Config);
            SetProgress(turn, quest, template, count, canComplete: !template.IsDoneByClient);
            turn.Refresh(RemoteEventName.quest_list);
        }
    }

    /// <summary>
    /// Whether the player has collected the reward of a quest. For a player who never started the tutorial, all lessons
    /// are treated as finished.
    /// </summary>
    static bool HasFinishedQuest(Turn turn, string questId) =>
        turn.Account.StoryQuests.Exists(given => given.QuestId == questId && given.Status == QuestStatus.Collected)
        || !turn.Account.Tutorial.HasBegun
            && turn.Content.Tables.Quests.Story.Find(template => template.Id == questId)?.Lesson != null;

    /// <param name="canComplete">Whether the quest is completed when it reaches its target.</param>
    static void SetProgress(Turn turn, PlayerQuest quest, StoryQuestTemplate template, long count, bool canComplete)
    {
        count = Math.Clamp(count, 0, template.Target.RequiredCount);
        bool isCompleted = canComplete && count == template.Target.RequiredCount;
        if (count == quest.Count && !isCompleted)
            return;

        quest.Count = count;
        if (isCompleted)
            quest.Status = QuestStatus.Completed;
        turn.Refresh(RemoteEventName.quest_list);
    }

    static (PlayerQuest Quest, StoryQuestTemplate Template) GetQuest(Turn turn, string id)
    {
        var quest = turn.Account.StoryQuests.Find(quest => quest.Id == id) ?? throw new Refusal("error_quest_gone");
        var template = FindTemplate(turn, quest) ?? throw new Refusal("error_quest_gone");
        return (quest, template);
    }

    static StoryQuestTemplate? FindTemplate(Turn turn, PlayerQuest quest) =>
        turn.Content.Tables.Quests.Story.Find(template => template.Id == quest.QuestId);

    static PlayerQuestDto CreateQuestDto(Turn turn, PlayerQuest quest, StoryQuestTemplate template) =>
        new()
        {
            Id = quest.Id,
            QuestId = quest.QuestId,
            Name = quest.QuestId + ".name",
            Desc = quest.QuestId + ".text",
            visualScript = template.VisualScript,
            isServiceQuest = template.Lesson?.IsServiceQuest == true,
            TargetName = $"quest_target.{template.Target.Type}".ToLowerInvariant(),
            TargetDesc = quest.QuestId + ".text",
            Status = quest.Status,
            IsUserCanComplete = template.IsDoneByClient,
            TargetCurrentCount = (int)quest.Count,
            CategoryType = "StoryQuests",
            QuestType = template.Lesson == null ? QuestType.Story : QuestType.Tutorial,
            Target = template.Target,
            // The map cannot show such a battle, because the player gets it from a citizen in the streets.
            DisableQuickShow = template.Target is BattleQuest { BattleType: BattleType.SMALL_QUEST },
            SortOrder = turn.Content.Tables.Quests.Story.IndexOf(template),
            Dialogs = [],
            PossibleItems =
            [
                .. template.Gives.Select(reward => new ChanceShortItemDto
                {
                    Item = reward,
                    MinCount = (int)reward.Value,
                    MaxCount = (int)reward.Value,
                    DropChance = 1,
                }),
            ],
        };
}

/// <summary>The player has collected the reward of a story quest.</summary>
public sealed record StoryQuestCollected(string QuestId) : DomainEvent;
