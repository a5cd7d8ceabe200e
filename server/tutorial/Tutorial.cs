namespace Korvo.LocalServer;

using Korvo.Game.DTO.Quests;

/// <summary>
/// The tutorial in the first hour of the game. Its lessons are quests, and the client has a script for each of them.
/// In the stages PreHard and Hard, the player is guided: he can only follow the lessons, has special heroes instead of
/// his own, and nobody visits the town.
/// </summary>
static class Tutorial
{
    public const string WrongLessonError = "error_not_this_lesson";

    /// <summary>The client reads this property to find out whether the tutorial has ended.</summary>
    const string TutorialEndedProperty = "tutorEnd";

    /// <summary>Starts the tutorial at the player's first sign-in, before anything else is set up.</summary>
    public static void StartTutorial(this Turn turn)
    {
        var account = turn.Account;
        var info = turn.Account.Info;
        if (!turn.Server.HasTutorial || !account.IsNew || account.IsBot)
            return;

        account.Tutorial.HasBegun = true;
        info.tutorialStep = TutorialType.PreHard;
        info.ReplacedTutorialUnits = false;
        info.customProperties.Remove(TutorialEndedProperty); // each new account has it

        turn.RemoveRealHeroes();
        turn.AddTutorialHeroes();
    }

    /// <summary>Whether the player can only follow the lessons, so that nothing else may interrupt him.</summary>
    public static bool IsInGuidedTutorial(this Account account) =>
        account.Info.tutorialStep is TutorialType.PreHard or TutorialType.Hard;

    /// <summary>Whether the player started with the tutorial and has no story quests yet except its lessons.</summary>
    public static bool IsBeforeStory(this Turn turn) =>
        turn.Account.Tutorial.HasBegun
        && !turn.Account.StoryQuests.Exists(playerQuest => FindLesson(turn, playerQuest.QuestId) == null);

    // ---- requests ----

    [Request(RemoteEventName.init_hard_tutorial)]
    static void StartHardStage(Turn turn, SimpleStringDto request) =>
        AdvanceStage(turn, TutorialType.PreHard, TutorialType.Hard);

    [Request(RemoteEventName.replace_tutorial_units)]
    static void StartSoftStage(Turn turn, SimpleStringDto request) =>
        AdvanceStage(turn, TutorialType.Hard, TutorialType.Soft);

    /// <summary>Offers the lesson's item in the forge again, after the player has left the forge.</summary>
    [Request(RemoteEventName.add_minigame_request_hard_tutor)]
    static void RefreshForge(Turn turn, AddMiniGameRequestHardTutorModel request)
    {
        bool isRecipeOfLesson = GetOpenLessons(turn)
            .Exists(quest => quest.Target is CraftQuest craft && craft.RecipeTemplateId == request.RecipeTemplateId);
        turn.Require(isRecipeOfLesson, WrongLessonError);
        turn.Refresh(RemoteEventName.minigame);
    }

    /// <summary>Calls the citizen who buys the item from the lesson. A second request changes nothing.</summary>
    [Request(RemoteEventName.add_citizen_request_hard_tutor)]
    static void RequestBuyer(Turn turn, AddCitizenRequestHardTutorModel request)
    {
        var buyer =
            GetOpenLessons(turn).Find(quest => quest.Lesson.Buyer != null)?.Lesson.Buyer
            ?? throw new Refusal(WrongLessonError);
        bool hasItem =
            turn.Config.TryGetArtifactConfig(request.ItemId, out var gear)
            && gear.BID == buyer.Thing
            && turn.Account.CountItems(gear.ID) > 0;
        turn.Require(hasItem, WrongLessonError);

        // The client knows these from its script, which must match the tables.
        turn.Require(request.CitizenId == buyer.Citizen, WrongLessonError);
        turn.Require(request.BuildId == buyer.Building, WrongLessonError);
        turn.Require(request.Price == buyer.Price, WrongLessonError);
        turn.AddTutorialBuyer(buyer);
    }

    /// <summary>
    /// "!adm skiptutor" skips the tutorial, and grants everything that its lessons would have given. For a lesson that
    /// has already started, the client still has to collect the reward.
    /// </summary>
    [Command("skiptutor")]
    static void SkipTutorial(Turn turn, string[] arguments)
    {
        var playerQuests = turn.Account.StoryQuests;
        foreach (var quest in GetFirstHourLessons(turn))
        {
            var playerQuest = playerQuests.Find(playerQuest => playerQuest.QuestId == quest.Id);
            if (playerQuest == null)
            {
                playerQuests.Add(
                    new()
                    {
                        Id = turn.Account.CreateUid(),
                        QuestId = quest.Id,
                        Status = QuestStatus.Collected,
                    }
                );
                turn.GrantBeyondLimits([.. quest.Lesson.Brings, .. quest.Gives]);
            }
            else if (playerQuest.Status == QuestStatus.Started)
            {
                playerQuest.Status = QuestStatus.Completed;
                playerQuest.Count = quest.Target.RequiredCount;
            }
        }
        turn.Refresh(RemoteEventName.quest_list);
        SetStage(turn, TutorialType.Finished);
    }

    // ---- stages ----

    [EventHandler]
    static void OnStoryQuestCollected(Turn turn, StoryQuestCollected collected)
    {
        var lesson = FindLesson(turn, collected.QuestId);
        if (lesson == null)
            return;

        // Adds the buyer if he is missing, because the client may have been closed before it could request him.
        if (lesson.Buyer != null)
            turn.AddTutorialBuyer(lesson.Buyer);

        var nextQuest = GetFirstHourLessons(turn).Find(quest => !HasReachedStatus(turn, quest, QuestStatus.Collected));
        SetStage(turn, nextQuest?.Lesson.Stage ?? TutorialType.Finished);
    }

    /// <summary>
    /// Changes to the next stage, if all lessons so far are completed. The scripts ask for this after a won battle, so
    /// that the player comes home in the new stage. All other changes of stage follow from the collected quests.
    /// </summary>
    static void AdvanceStage(Turn turn, TutorialType currentStage, TutorialType nextStage)
    {
        turn.Require(turn.Account.Info.tutorialStep == currentStage, WrongLessonError);

        var lessonsSoFar = GetFirstHourLessons(turn).FindAll(quest => quest.Lesson.Stage <= currentStage);
        bool areCompleted = lessonsSoFar.TrueForAll(quest => HasReachedStatus(turn, quest, QuestStatus.Completed));
        turn.Require(areCompleted, WrongLessonError);
        SetStage(turn, nextStage);
    }

    static void SetStage(Turn turn, TutorialType stage)
    {
        var info = turn.Account.Info;
        if (stage <= info.tutorialStep)
            return;

        info.tutorialStep = stage;
        bool isStillGuided = stage == TutorialType.Hard;
        if (isStillGuided)
            turn.AddTutorialHeroes();
        else if (!info.ReplacedTutorialUnits)
            EndGuidedTutorial(turn);

        turn.Refresh(RemoteEventName.player);

        // In a turn of its own: when a quest is collected, the current turn sends the recipes before the new stage.
        turn.Schedule(turn.Now.AddSeconds(1), RefreshRecipes);
    }

    static void EndGuidedTutorial(Turn turn)
    {
        turn.RestoreRealHeroes();
        turn.Account.Info.ReplacedTutorialUnits = true;
        turn.Account.Info.customProperties[TutorialEndedProperty] = "1";
        turn.Publish(new TownOpened());
    }

    /// <summary>Sends the recipes again, because the client filters them by the stage that it knows.</summary>
    [TimerHandler("tutorial_recipes")]
    static void RefreshRecipes(Turn turn) => turn.Refresh(RemoteEventName.craft_recipe_list);

    /// <summary>
    /// Whether a lesson has this status. A lesson at its target is treated as completed, because the client may not
    /// have reported its end yet.
    /// </summary>
    static bool HasReachedStatus(Turn turn, StoryQuestTemplate quest, QuestStatus status)
    {
        var playerQuest = turn.Account.StoryQuests.Find(playerQuest => playerQuest.QuestId == quest.Id);
        if (playerQuest == null)
            return false;
        bool isAtTarget = playerQuest.Count == quest.Target.RequiredCount;
        return playerQuest.Status >= status || status == QuestStatus.Completed && isAtTarget;
    }

    /// <summary>The lessons of the first hour, in order. None if the player has started without the tutorial.</summary>
    static List<StoryQuestTemplate> GetFirstHourLessons(Turn turn) =>
        turn.Account.Tutorial.HasBegun
            ? turn.Content.Tables.Quests.Story.FindAll(quest => quest.Lesson is { IsLater: false })
            : [];

    /// <summary>All lessons that are open now, including those after the first hour.</summary>
    public static List<StoryQuestTemplate> GetOpenLessons(Turn turn) =>
        [
            .. from playerQuest in turn.Account.StoryQuests
            where playerQuest.Status == QuestStatus.Started
            let quest = turn.Content.Tables.Quests.Story.Find(quest => quest.Id == playerQuest.QuestId)
            where quest?.Lesson != null
            select quest,
        ];

    static Lesson? FindLesson(Turn turn, string questId) =>
        turn.Content.Tables.Quests.Story.Find(template => template.Id == questId)?.Lesson;

    // ---- battles ----

    /// <summary>
    /// Checks whether the player may fight a battle of the tutorial now: an open lesson must ask for it. Returns null
    /// for all other battles.
    /// </summary>
    public static MissionDTO? EnterTutorialBattle(this Turn turn, string missionId)
    {
        var battle = turn.Content.Tables.Tutorial.Battles.Find(battle => battle.Id == missionId);
        if (battle == null)
            return null;

        bool isBattleOfLesson = GetOpenLessons(turn)
            .Exists(quest => quest.Target is BattleQuest target && target.MissionTemplateId == missionId);
        turn.Require(isBattleOfLesson, WrongLessonError);
        return battle;
    }

    [EventHandler]
    static void GrantBattleReward(Turn turn, BattleEnded ended)
    {
        if (!ended.IsWon || ended.Result.BattleType != BattleType.TUTORIAL)
            return;

        var battle = turn.Content.Tables.Tutorial.Battles.First(battle => battle.Id == ended.Result.MissionId);
        var victory = turn.GrantBattleRewards(
            battle.PossibleItems,
            turn.Content.Tables.MissionTerms[battle.Id].HeroExperience,
            ended.Heroes.Select(turn.GetHero)
        );
        ended.Result.Reward = victory.Rewards;
        ended.Result.UnitExps = victory.Experience;
    }
}

/// <summary>The guided part of the tutorial has ended. Citizens and other players can now contact the player.</summary>
public sealed record TownOpened : DomainEvent;
