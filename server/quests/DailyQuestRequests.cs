namespace Korvo.LocalServer;

/// <summary>
/// The daily quests, whose points open chests. No timer runs at midnight: the new quests are drawn when the player
/// signs in or uses the old quests.
/// </summary>
static class DailyQuestRequests
{
    static QuestTables GetQuestTables(Turn turn) => turn.Content.Tables.Quests;

    [View(RemoteEventName.daily_quests)]
    static DailyQuestsDto GetDailyQuests(Turn turn)
    {
        var day = turn.Account.QuestDay;
        bool isUnlocked = day.Ends > 0;
        return new()
        {
            NextUpdateTime = turn.Tomorrow.ToUnixTimeSeconds(),
            Points = day.Points,
            DailyQuestButtonEnabled = isUnlocked,
            Quests =
            [
                .. from quest in day.Quests
                join template in GetQuestTables(turn).Daily on quest.QuestId equals template.Id
                select CreateQuestView(quest, template),
            ],
            Chests = isUnlocked ? GetQuestTables(turn).Chests.ConvertAll(chest => CreateChestView(turn, chest)) : [],
        };
    }

    /// <summary>The client sends this when a new day should have begun.</summary>
    [Request(RemoteEventName.quests_get)]
    static void RefreshQuests(Turn turn, SimpleStringDto request)
    {
        StartNewDayIfDue(turn);
        DailyMissionRequests.StartNewDayIfDue(turn);
        turn.Refresh(RemoteEventName.quest_list, RemoteEventName.daily_quests);
    }

    [Request(RemoteEventName.daily_quest_collect)]
    static void CollectPoints(Turn turn, SimpleStringDto request)
    {
        var day = GetTodaysQuestState(turn);
        var quest = day.Quests.Find(quest => quest.QuestId == request.Data) ?? throw new Refusal("error_quest_gone");
        turn.Require(quest.Status != QuestStatus.Collected, "error_quest_gone");
        turn.Require(quest.Status == QuestStatus.Completed, "error_quest_not_done");

        quest.Status = QuestStatus.Collected;
        int points = FindTemplate(turn, quest)?.Points ?? 0;
        day.Points += points;

        turn.Refresh(RemoteEventName.daily_quests);
        turn.Publish(new DailyQuestCollected(quest.QuestId));
        turn.ReportDailyQuest(quest.QuestId, "collected", points);
    }

    [Request(RemoteEventName.daily_quest_chest_collect)]
    static DailyChestCollectDto OpenChest(Turn turn, TakeDailyChestDto request)
    {
        var day = GetTodaysQuestState(turn);
        var chest =
            GetQuestTables(turn).Chests.Find(chest => chest.Id == request.ChestUid)
            ?? throw new Refusal("error_quest_gone");
        turn.Require(!day.OpenedChests.Contains(chest.Id), "error_chest_opened");
        turn.Require(day.Points >= chest.Points, "error_chest_locked");

        day.OpenedChests.Add(chest.Id);
        turn.Refresh(RemoteEventName.daily_quests);
        string lootboxId = GetLootboxId(turn, chest);
        return new()
        {
            ChestId = chest.Id,
            ChestVisualId = lootboxId,
            Reward = turn.GrantBeyondLimits(ItemType.LOOTBOX.Of(lootboxId)),
        };
    }

    /// <summary>
    /// Replaces all unfinished quests for which there is a replacement. Refused if the day is over, because the player
    /// has not seen the quests of the new day yet.
    /// </summary>
    [Request(RemoteEventName.quest_daily_reset)]
    static void ReplaceUnfinishedQuests(Turn turn, SimpleStringDto request)
    {
        var day = turn.Account.QuestDay;
        bool isUnlocked = day.Ends > 0;
        turn.Require(isUnlocked, "error_requirements");
        turn.Require(day.Ends > turn.UnixNow, "error_quest_gone");

        var unfinished = day.Quests.FindAll(quest => quest.Status == QuestStatus.Started);
        int openCount = day.Quests.Count(quest => quest.Status != QuestStatus.Collected);
        var newQuests = DrawQuests(turn, unfinished.Count, openCount, excluded: day.Quests);
        foreach (var (oldQuest, newQuest) in unfinished.Zip(newQuests))
            day.Quests[day.Quests.IndexOf(oldQuest)] = newQuest;

        turn.Refresh(RemoteEventName.daily_quests);
        CountSignInForNewQuests(turn);
    }

    /// <summary>Counts today's sign-in for new quests, because some of them require nothing else.</summary>
    static void CountSignInForNewQuests(Turn turn) => UpdateQuests(turn, new PlayerSignedIn());

    /// <summary>Updates the quests after each event, when all other handlers have run.</summary>
    [EventHandler(RunsLast = true)]
    static void UpdateQuests(Turn turn, DomainEvent domainEvent)
    {
        var account = turn.Account;
        // The turn of the realm has no account.
        if (account == null || account.IsBot)
            return;

        bool hadNoQuestsYet = account.QuestDay.Ends == 0;
        if (hadNoQuestsYet || domainEvent is PlayerSignedIn)
            StartNewDayIfDue(turn);

        foreach (var quest in account.QuestDay.Quests.FindAll(quest => quest.Status == QuestStatus.Started))
        {
            var template = FindTemplate(turn, quest);
            if (template == null)
                continue;
            long progress = turn.GetProgressFromEvent(template.Target, domainEvent);
            if (progress <= 0)
                continue;

            quest.Count = Math.Min(quest.Count + progress, template.Target.RequiredCount);
            turn.Refresh(RemoteEventName.daily_quests);
            if (quest.Count == template.Target.RequiredCount)
            {
                quest.Status = QuestStatus.Completed;
                turn.ReportDailyQuest(quest.QuestId, "completed", template.Points);
            }
        }
    }

    /// <summary>Returns the quests of today. Quests of an earlier day are replaced first.</summary>
    static DailyQuestState GetTodaysQuestState(Turn turn)
    {
        bool isUnlocked = turn.Account.QuestDay.Ends > 0;
        turn.Require(isUnlocked, "error_requirements");
        StartNewDayIfDue(turn);
        return turn.Account.QuestDay;
    }

    static void StartNewDayIfDue(Turn turn)
    {
        var day = turn.Account.QuestDay;
        var tables = GetQuestTables(turn);
        if (turn.UnixNow < day.Ends || tables.Daily.Count == 0 || !turn.Account.MeetsAll(tables.DailyNeeds))
            return;

        SendUnopenedChests(turn, day);

        day.Ends = turn.Tomorrow.ToUnixTimeSeconds();
        day.Points = 0;
        day.OpenedChests = [];
        int count = tables.DailyCount;
        day.Quests = DrawQuests(turn, count, openQuestCount: count, excluded: day.Quests); // all are still open

        turn.Refresh(RemoteEventName.daily_quests);
        CountSignInForNewQuests(turn);
    }

    /// <summary>
    /// Sends the player a letter with the chests that he has earned but not opened. Points that he has not collected
    /// count too.
    /// </summary>
    static void SendUnopenedChests(Turn turn, DailyQuestState day)
    {
        int uncollectedPoints = day
            .Quests.Where(quest => quest.Status == QuestStatus.Completed)
            .Sum(quest => FindTemplate(turn, quest)?.Points ?? 0);
        int points = day.Points + uncollectedPoints;
        var unopened = GetQuestTables(turn)
            .Chests.FindAll(chest => chest.Points <= points && !day.OpenedChests.Contains(chest.Id));
        if (unopened.Count > 0)
            turn.SendLetter("letter_chests", unopened.Select(chest => ItemType.LOOTBOX.Of(GetLootboxId(turn, chest))));
    }

    /// <summary>Draws random quests. They have different types of targets, as long as there are enough types.</summary>
    /// <param name="openQuestCount">How many quests the player can still collect today, including the new ones.</param>
    /// <param name="excluded">Quests that are not drawn again. The tables need enough quests for two days.</param>
    static List<PlayerQuest> DrawQuests(Turn turn, int count, int openQuestCount, List<PlayerQuest> excluded)
    {
        var available = GetQuestTables(turn)
            .Daily.FindAll(quest =>
                !excluded.Exists(old => old.QuestId == quest.Id)
                && turn.Account.MeetsAll(quest.Needs)
                && turn.CanCompleteToday(quest.Target, openQuestCount)
            );
        // Takes one quest of each type first, then a second one of each type, and so on.
        return
        [
            .. available
                .OrderBy(_ => turn.Random.Next())
                .GroupBy(quest => quest.Target.Type)
                .SelectMany(sameType => sameType.Index())
                .OrderBy(quest => quest.Index)
                .Take(count)
                .Select(quest => new PlayerQuest { QuestId = quest.Item.Id }),
        ];
    }

    static DailyQuestTemplate? FindTemplate(Turn turn, PlayerQuest quest) =>
        GetQuestTables(turn).Daily.Find(template => template.Id == quest.QuestId);

    static PlayerDailyQuestView CreateQuestView(PlayerQuest quest, DailyQuestTemplate template) =>
        new()
        {
            QuestId = quest.QuestId,
            Name = quest.QuestId + ".name",
            TargetCurrentCount = (int)quest.Count,
            Target = template.Target,
            Status = quest.Status,
            Reward = template.Points,
        };

    static string GetLootboxId(Turn turn, DailyChestTemplate chest) =>
        chest.Chests.Last(held => held.Key <= turn.Account.Info.Level).Value;

    static PlayerDailyQuestChestView CreateChestView(Turn turn, DailyChestTemplate chest)
    {
        var day = turn.Account.QuestDay;
        var statusIfUnopened = day.Points >= chest.Points ? DailyChestStatus.Available : DailyChestStatus.Locked;
        return new()
        {
            Uid = chest.Id,
            ChestId = GetLootboxId(turn, chest),
            RequiredPoints = chest.Points,
            PossibleItems = [],
            Status = day.OpenedChests.Contains(chest.Id) ? DailyChestStatus.Collected : statusIfUnopened,
        };
    }
}

/// <summary>The player has collected the points of a daily quest.</summary>
public sealed record DailyQuestCollected(string QuestId) : DomainEvent;
