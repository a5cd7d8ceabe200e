namespace Korvo.LocalServer;

using Korvo.Game.DTO.Quests;
using static Korvo.Game.DTO.ArtifactSlot;

/// <summary>
/// The tutorial in the first hour of the game. Its lessons are quests, and the client has a script for each of them.
/// Until the stage Soft, the player has special heroes instead of his own, and nobody visits the town.
/// </summary>
static class Tutorial
{
    public const string WrongLessonError = "error_not_this_lesson";
    public const string ReservedItemError = "error_kept_for_lesson";

    /// <summary>The client reads this property to find out whether the tutorial has ended.</summary>
    const string TutorialEndedProperty = "tutorEnd";

    /// <summary>Starts the tutorial at the player's first sign-in, before anything else is set up.</summary>
    public static void StartTutorial(this Turn turn)
    {
        var account = turn.Account;
        var info = turn.Account.Info;
        if (!turn.Server.HasTutorial || !account.IsNew || account.IsBot)
            return;

        account.Schooling.HasBegun = true;
        info.tutorialStep = TutorialType.PreHard;
        info.ReplacedTutorialUnits = false;
        info.customProperties.Remove(TutorialEndedProperty); // each new account has it

        foreach (var substitute in GetTutorialHeroes(turn))
            RemoveHero(turn, turn.GetHero(substitute.StandsFor));
        AddTutorialHeroes(turn);
    }

    /// <summary>Whether the player can only follow the lessons, so that nothing else may interrupt him.</summary>
    public static bool IsInGuidedTutorial(this Account account) =>
        account.Info.tutorialStep is TutorialType.PreHard or TutorialType.Hard;

    /// <summary>Whether the player started with the tutorial and has no story quests yet.</summary>
    public static bool IsBeforeStory(this Turn turn) =>
        turn.Account.Schooling.HasBegun
        && !turn.Account.StoryQuests.Exists(given => FindLesson(turn, given.QuestId) == null);

    /// <summary>
    /// Whether an item is reserved for an open lesson, which could not be completed without it. The player cannot give
    /// away the best item of this kind, and no other hero can wear it. Of several equal items, any one may stay.
    /// </summary>
    /// <param name="itemsToGive">All items that the player wants to give away, if there are several.</param>
    public static bool IsReservedForLesson(
        this Turn turn,
        InventoryItemDto item,
        string? wearer = null,
        HashSet<string>? itemsToGive = null
    )
    {
        string? baseId = FindGearBaseId(turn, item);
        if (baseId == null)
            return false;

        var equipLessons = turn.Content.Tables.Quests.Story.FindAll(quest =>
            quest is { Lesson: not null, Target: EquipQuest target } && target.TemplateId == baseId
        );
        bool isRightWearer =
            equipLessons.Count == 0
            || equipLessons.Exists(quest => ((EquipQuest)quest.Target).HeroTemplateId == wearer);
        if (wearer != null && isRightWearer)
            return false;

        int neededCount = GetOpenLessons(turn)
            .Count(quest => equipLessons.Contains(quest) || quest.Lesson.Brings.Exists(gift => gift.Id == baseId));
        // The best items are reserved. Of equal ones, those that the player wants to give away come first, so that he
        // can give them as long as enough others stay.
        var reservedItems = turn
            .Account.Inventory.Where(other =>
                other.Status == ItemStatus.NORMAL && FindGearBaseId(turn, other) == baseId
            )
            .OrderByCheapest(other => other.CustomizationKinds, other => turn.GetGearTemplate(other).Rarity)
            .ThenByDescending(other => itemsToGive?.Contains(other.Id) ?? other == item)
            .TakeLast(neededCount);
        return reservedItems.Contains(item);
    }

    /// <summary>Null if the item is not gear.</summary>
    static string? FindGearBaseId(Turn turn, InventoryItemDto item) =>
        item.Types == ItemType.ITEM ? turn.Config.ArtifactsMap.GetValueOrDefault(item.TemplateId)?.BID : null;

    /// <summary>
    /// Replaces gear that an open lesson had given to the player, if he no longer has it. The lesson starts again with
    /// the game, and needs the gear.
    /// </summary>
    [EventHandler]
    static void RestoreLessonItems(Turn turn, PlayerSignedIn signedIn)
    {
        foreach (var quest in GetOpenLessons(turn))
        {
            var missingGear = quest.Lesson.Brings.FindAll(gift =>
                gift.Type == ItemType.BASE_ITEM
                && !turn.Account.Inventory.Exists(item => FindGearBaseId(turn, item) == gift.Id)
            );
            turn.GrantBeyondLimits(missingGear);
        }
    }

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
    /// "!adm skiptutor" skips the tutorial, and grants everything that its lessons would have given. A lesson that has
    /// already started is ended by the client.
    /// </summary>
    [Command("skiptutor")]
    static void SkipTutorial(Turn turn, string[] arguments)
    {
        var playerQuests = turn.Account.StoryQuests;
        foreach (var quest in GetLessons(turn))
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

        var nextQuest = GetLessons(turn).Find(quest => !HasReachedStatus(turn, quest, QuestStatus.Collected));
        SetStage(turn, nextQuest?.Lesson.Stage ?? TutorialType.Finished);
    }

    /// <summary>Changes to the next stage, if all lessons so far are completed.</summary>
    static void AdvanceStage(Turn turn, TutorialType currentStage, TutorialType nextStage)
    {
        turn.Require(turn.Account.Info.tutorialStep == currentStage, WrongLessonError);

        var lessonsSoFar = GetLessons(turn).FindAll(quest => quest.Lesson.Stage <= currentStage);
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
            AddTutorialHeroes(turn);
        else if (!info.ReplacedTutorialUnits)
            EndGuidedTutorial(turn);

        turn.Refresh(RemoteEventName.player);
        turn.Schedule(turn.Now.AddSeconds(1), RefreshRecipes); // when the client knows the new stage
    }

    static void EndGuidedTutorial(Turn turn)
    {
        RestoreRealHeroes(turn);
        turn.Account.Info.ReplacedTutorialUnits = true;
        turn.Account.Info.customProperties[TutorialEndedProperty] = "1";
        turn.Publish(new TownOpened());
    }

    /// <summary>Sends the recipes a moment after a change of stage, because the client filters them by stage.</summary>
    [TimerHandler("tutorial_recipes")]
    static void RefreshRecipes(Turn turn) => turn.Refresh(RemoteEventName.craft_recipe_list);

    /// <summary>Whether a lesson has this status. A lesson at its target is treated as completed.</summary>
    static bool HasReachedStatus(Turn turn, StoryQuestTemplate quest, QuestStatus status)
    {
        var playerQuest = turn.Account.StoryQuests.Find(playerQuest => playerQuest.QuestId == quest.Id);
        if (playerQuest == null)
            return false;
        bool isAtTarget = playerQuest.Count == quest.Target.RequiredCount;
        return playerQuest.Status >= status || status == QuestStatus.Completed && isAtTarget;
    }

    static List<StoryQuestTemplate> GetLessons(Turn turn) =>
        turn.Content.Tables.Quests.Story.FindAll(quest =>
            quest.Lesson is { IsLater: false } && turn.Account.Schooling.HasBegun
        );

    /// <summary>All lessons that are open now, including those after the first hour.</summary>
    static List<StoryQuestTemplate> GetOpenLessons(Turn turn) =>
        [
            .. from given in turn.Account.StoryQuests
            where given.Status == QuestStatus.Started
            let quest = turn.Content.Tables.Quests.Story.Find(quest => quest.Id == given.QuestId)
            where quest?.Lesson != null
            select quest,
        ];

    static Lesson? FindLesson(Turn turn, string questId) =>
        turn.Content.Tables.Quests.Story.Find(template => template.Id == questId)?.Lesson;

    // ---- heroes and battles ----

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

    static List<TutorialHero> GetTutorialHeroes(Turn turn) => turn.Content.Tables.Tutorial.Heroes;

    /// <summary>
    /// Removes a hero for the time of the tutorial. He keeps what he holds in his hands, because citizens would want to
    /// buy a weapon that is in the storage.
    /// </summary>
    static void RemoveHero(Turn turn, PlayerUnitDto hero)
    {
        foreach (var item in turn.FindItems(hero.EquippedArtifacts).FindAll(item => !IsHandItem(turn, item)))
            turn.UnequipItem(hero.Id, item.Id);
        hero.IsAvailable = false;
    }

    /// <summary>
    /// Adds the tutorial heroes of this stage. They wear the gear of the heroes that they replace, but not their weapons
    /// (see <see cref="RemoveHero"/>). Some have a weapon of their own.
    /// </summary>
    static void AddTutorialHeroes(Turn turn)
    {
        var stage = turn.Account.Info.tutorialStep;
        foreach (var substitute in GetTutorialHeroes(turn).Where(substitute => substitute.Joins == stage))
        {
            var hero = new PlayerUnitDto
            {
                Id = substitute.Template.Id,
                TemplateId = substitute.Template.Id,
                Level = 1,
                Rarity = Rarity.Common,
                IsAvailable = true,
            };
            turn.Account.Heroes.Insert(0, hero);
            turn.UpdateHeroStats(hero);

            foreach (var item in GetStartingGear(turn, substitute.StandsFor).Where(item => !IsHandItem(turn, item)))
                turn.EquipItem(hero.Id, item.Id);
            if (substitute.Weapon != null)
            {
                var weapon = turn.Grant(ItemType.BASE_ITEM.Of(substitute.Weapon)).Single();
                turn.EquipItem(hero.Id, weapon.Id);
            }
        }
    }

    /// <summary>
    /// Replaces the tutorial heroes by the real ones. The real heroes get the experience of the tutorial heroes, their
    /// own starting gear, and any weapons that the player has given to the tutorial heroes.
    /// </summary>
    static void RestoreRealHeroes(Turn turn)
    {
        foreach (var substitute in GetTutorialHeroes(turn))
        {
            var realHero = turn.Account.Heroes.First(hero => hero.TemplateId == substitute.StandsFor);
            realHero.IsAvailable = true;
            UnequipAll(turn, realHero);

            // Null if the player has skipped the tutorial before this hero joined.
            var tutorialHero = turn.Account.Heroes.Find(hero => hero.TemplateId == substitute.Template.Id);
            InventoryItemDto? givenWeapon = null;
            if (tutorialHero != null)
            {
                realHero.Level = tutorialHero.Level;
                realHero.Exp = tutorialHero.Exp;
                realHero.Star = tutorialHero.Star;
                realHero.Rarity = tutorialHero.Rarity;
                givenWeapon = turn.FindItems(tutorialHero.EquippedArtifacts)
                    .Find(item =>
                        turn.GetGearTemplate(item) is { Slot: MAIN_HAND } gear && gear.BID != substitute.Weapon
                    );
                UnequipAll(turn, tutorialHero);
                turn.Account.Heroes.Remove(tutorialHero);
            }

            // The starting gear is in the storage now. The weapon that the player gave to the tutorial hero, if any,
            // replaces the one in it.
            foreach (var item in GetStartingGear(turn, substitute.StandsFor))
                turn.EquipItem(realHero.Id, item.Id);
            if (givenWeapon != null)
                turn.EquipItem(realHero.Id, givenWeapon.Id);
        }
    }

    /// <summary>The starting gear of a hero, if it is in the storage, or else other items of the same kind.</summary>
    static List<InventoryItemDto> GetStartingGear(Turn turn, string heroId)
    {
        // The items with which a player starts always have the same uids.
        var newPlayer = turn.Content.CreateNewPlayer().Player;
        var startingUids = newPlayer.Deck.First(hero => hero.TemplateId == heroId).EquippedArtifacts;
        var freeItems = turn.Account.Inventory.FindAll(item =>
            item.Types == ItemType.ITEM && item.Status == ItemStatus.NORMAL
        );

        var gear = new List<InventoryItemDto>();
        foreach (string uid in startingUids)
        {
            string baseId = turn.GetGearTemplate(newPlayer.Inventory.First(item => item.Id == uid)).BID;
            var item =
                freeItems.Find(item => item.Id == uid)
                ?? freeItems.Find(item => turn.GetGearTemplate(item).BID == baseId);
            if (item == null)
                continue;

            freeItems.Remove(item);
            gear.Add(item);
        }
        return gear;
    }

    static bool IsHandItem(Turn turn, InventoryItemDto item) =>
        turn.GetGearTemplate(item).Slot is MAIN_HAND or OFF_HAND;

    static void UnequipAll(Turn turn, PlayerUnitDto hero)
    {
        foreach (string item in hero.EquippedArtifacts.ToArray())
            turn.UnequipItem(hero.Id, item);
    }
}

/// <summary>The guided part of the tutorial has ended. Citizens and other players can now contact the player.</summary>
public sealed record TownOpened : DomainEvent;
