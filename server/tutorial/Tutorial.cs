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
    const string EndProperty = "tutorEnd";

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
        info.customProperties.Remove(EndProperty);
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
        if (FindGearBaseId(turn, item) is not { } kind)
            return false;
        var shown = turn.Content.Tables.Quests.Story.FindAll(quest =>
            quest is { Lesson: not null, Target: EquipQuest worn } && worn.TemplateId == kind
        );
        int needed = GetOpenLessons(turn)
            .Count(lesson => shown.Contains(lesson) || lesson.Lesson.Brings.Exists(thing => thing.Id == kind));
        bool mayWear =
            wearer != null
            && (shown.Count == 0 || shown.Exists(lesson => ((EquipQuest)lesson.Target).HeroTemplateId == wearer));
        return !mayWear
            && turn.Account.Inventory.Where(other =>
                    other.Status == ItemStatus.NORMAL && FindGearBaseId(turn, other) == kind
                )
                .OrderByCheapest(other => other.CustomizationKinds, other => turn.GetGearTemplate(other).Rarity)
                .ThenByDescending(other => itemsToGive?.Contains(other.Id) ?? other == item)
                .TakeLast(needed)
                .Contains(item);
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
        foreach (var lesson in GetOpenLessons(turn))
            turn.GrantBeyondLimits(
                lesson.Lesson.Brings.FindAll(thing =>
                    thing.Type == ItemType.BASE_ITEM
                    && !turn.Account.Inventory.Exists(item => FindGearBaseId(turn, item) == thing.Id)
                )
            );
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
        turn.Require(
            GetOpenLessons(turn)
                .Exists(lesson =>
                    lesson.Target is CraftQuest craft && craft.RecipeTemplateId == request.RecipeTemplateId
                ),
            WrongLessonError
        );
        turn.Refresh(RemoteEventName.minigame);
    }

    /// <summary>Calls the citizen who buys the item from the lesson. A second request changes nothing.</summary>
    [Request(RemoteEventName.add_citizen_request_hard_tutor)]
    static void RequestBuyer(Turn turn, AddCitizenRequestHardTutorModel request)
    {
        var buyer =
            GetOpenLessons(turn).Find(lesson => lesson.Lesson.Buyer != null)?.Lesson.Buyer
            ?? throw new Refusal(WrongLessonError);
        turn.Require(
            turn.Config.TryGetArtifactConfig(request.ItemId, out var gear)
                && gear.BID == buyer.Thing
                && turn.Account.CountItems(gear.ID) > 0,
            WrongLessonError
        );
        turn.Require(
            (request.CitizenId, request.BuildId, request.Price) == (buyer.Citizen, buyer.Building, buyer.Price),
            WrongLessonError
        );
        turn.AddTutorialBuyer(buyer);
    }

    /// <summary>
    /// "!adm skiptutor" skips the tutorial, and grants everything that its lessons would have given. A lesson that has
    /// already started is ended by the client.
    /// </summary>
    [Command("skiptutor")]
    static void SkipTutorial(Turn turn, string[] arguments)
    {
        var given = turn.Account.StoryQuests;
        foreach (var lesson in GetLessons(turn))
            if (given.Find(quest => quest.QuestId == lesson.Id) is not { } quest)
            {
                given.Add(
                    new()
                    {
                        Id = turn.Account.CreateUid(),
                        QuestId = lesson.Id,
                        Status = QuestStatus.Collected,
                    }
                );
                turn.GrantBeyondLimits([.. lesson.Lesson.Brings, .. lesson.Gives]);
            }
            else if (quest.Status == QuestStatus.Started)
            {
                quest.Status = QuestStatus.Completed;
                quest.Count = lesson.Target.RequiredCount;
            }
        turn.Refresh(RemoteEventName.quest_list);
        SetStage(turn, TutorialType.Finished);
    }

    // ---- stages ----

    [EventHandler]
    static void OnStoryQuestCollected(Turn turn, StoryQuestCollected collected)
    {
        if (FindLesson(turn, collected.QuestId) is not { } lesson)
            return;
        // Adds the buyer if he is missing, because the client may have been closed before it could request him.
        if (lesson.Buyer != null)
            turn.AddTutorialBuyer(lesson.Buyer);
        SetStage(
            turn,
            GetLessons(turn).Find(lesson => !HasReachedStatus(turn, lesson, QuestStatus.Collected))?.Lesson.Stage
                ?? TutorialType.Finished
        );
    }

    /// <summary>Changes to the next stage, if all lessons of the current one are completed.</summary>
    static void AdvanceStage(Turn turn, TutorialType currentStage, TutorialType nextStage)
    {
        turn.Require(turn.Account.Info.tutorialStep == currentStage, WrongLessonError);
        turn.Require(
            GetLessons(turn)
                .TrueForAll(lesson =>
                    lesson.Lesson.Stage > currentStage || HasReachedStatus(turn, lesson, QuestStatus.Completed)
                ),
            WrongLessonError
        );
        SetStage(turn, nextStage);
    }

    static void SetStage(Turn turn, TutorialType stage)
    {
        var info = turn.Account.Info;
        if (stage <= info.tutorialStep)
            return;
        info.tutorialStep = stage;
        if (stage == TutorialType.Hard)
            AddTutorialHeroes(turn);
        else if (!info.ReplacedTutorialUnits)
        {
            RestoreRealHeroes(turn);
            info.ReplacedTutorialUnits = true;
            info.customProperties[EndProperty] = "1";
            turn.Publish(new TownOpened());
        }
        turn.Refresh(RemoteEventName.player);
        turn.Schedule(turn.Now.AddSeconds(1), RefreshRecipes);
    }

    /// <summary>Sends the recipes a moment after a change of stage, because the client filters them by stage.</summary>
    [TimerHandler("tutorial_recipes")]
    static void RefreshRecipes(Turn turn) => turn.Refresh(RemoteEventName.craft_recipe_list);

    /// <summary>Whether a lesson has this status. A lesson at its target is treated as completed.</summary>
    static bool HasReachedStatus(Turn turn, StoryQuestTemplate lesson, QuestStatus status) =>
        turn.Account.StoryQuests.Exists(quest =>
            quest.QuestId == lesson.Id
            && (quest.Status >= status || status == QuestStatus.Completed && quest.Count == lesson.Target.RequiredCount)
        );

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

    /// <summary>Returns a battle of the tutorial, if an open lesson asks for it. Null for other battles.</summary>
    public static MissionDTO? EnterTutorialBattle(this Turn turn, string missionId)
    {
        if (turn.Content.Tables.Tutorial.Battles.Find(battle => battle.Id == missionId) is not { } battle)
            return null;
        turn.Require(
            GetOpenLessons(turn)
                .Exists(lesson => lesson.Target is BattleQuest fight && fight.MissionTemplateId == missionId),
            WrongLessonError
        );
        return battle;
    }

    [EventHandler]
    static void GrantBattleReward(Turn turn, BattleEnded ended)
    {
        if (!ended.IsWon || ended.Result.BattleType != BattleType.TUTORIAL)
            return;
        var victory = turn.GrantBattleRewards(
            turn.Content.Tables.Tutorial.Battles.First(battle => battle.Id == ended.Result.MissionId).PossibleItems,
            turn.Content.Tables.MissionTerms[ended.Result.MissionId].HeroExperience,
            ended.Heroes.Select(turn.GetHero)
        );
        ended.Result.Reward = victory.Rewards;
        ended.Result.UnitExps = victory.Experience;
    }

    static List<TutorialHero> GetTutorialHeroes(Turn turn) => turn.Content.Tables.Tutorial.Heroes;

    /// <summary>
    /// Removes a hero for the time of the tutorial. He keeps what he holds in his hands, because citizens would ask for
    /// a weapon that is in the storage.
    /// </summary>
    static void RemoveHero(Turn turn, PlayerUnitDto hero)
    {
        foreach (var item in turn.FindItems(hero.EquippedArtifacts).FindAll(item => !IsHandItem(turn, item)))
            turn.UnequipItem(hero.Id, item.Id);
        hero.IsAvailable = false;
    }

    /// <summary>Adds the tutorial heroes of this stage, with the gear of the heroes that they replace.</summary>
    static void AddTutorialHeroes(Turn turn)
    {
        foreach (var substitute in GetTutorialHeroes(turn).Where(hero => hero.Joins == turn.Account.Info.tutorialStep))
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
            foreach (var item in GetStartingGear(turn, substitute.StandsFor))
                if (!IsHandItem(turn, item))
                    turn.EquipItem(hero.Id, item.Id);
            if (substitute.Weapon != null)
                turn.EquipItem(hero.Id, turn.Grant(ItemType.BASE_ITEM.Of(substitute.Weapon))[0].Id);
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
            var hero = turn.Account.Heroes.First(hero => hero.TemplateId == substitute.StandsFor);
            hero.IsAvailable = true;
            UnequipAll(turn, hero);
            InventoryItemDto? kept = null;
            if (turn.Account.Heroes.Find(hero => hero.Id == substitute.Template.Id) is { } before)
            {
                hero.Level = before.Level;
                hero.Exp = before.Exp;
                hero.Star = before.Star;
                hero.Rarity = before.Rarity;
                kept = turn.FindItems(before.EquippedArtifacts)
                    .Find(item =>
                        turn.GetGearTemplate(item) is { Slot: MAIN_HAND } gear && gear.BID != substitute.Weapon
                    );
                UnequipAll(turn, before);
                turn.Account.Heroes.Remove(before);
            }
            foreach (var item in GetStartingGear(turn, substitute.StandsFor))
                turn.EquipItem(hero.Id, item.Id);
            if (kept != null)
                turn.EquipItem(hero.Id, kept.Id);
        }
    }

    /// <summary>The starting gear of a hero, if it is in the storage, or else other items of the same kind.</summary>
    static List<InventoryItemDto> GetStartingGear(Turn turn, string heroId)
    {
        var start = turn.Content.CreateNewPlayer().Player;
        var free = turn.Account.Inventory.FindAll(item =>
            item.Types == ItemType.ITEM && item.Status == ItemStatus.NORMAL
        );
        var outfit = new List<InventoryItemDto>();
        foreach (string uid in start.Deck.First(first => first.TemplateId == heroId).EquippedArtifacts)
        {
            string kind = turn.GetGearTemplate(start.Inventory.First(item => item.Id == uid)).BID;
            var item = free.Find(item => item.Id == uid) ?? free.Find(item => turn.GetGearTemplate(item).BID == kind);
            if (item != null && free.Remove(item))
                outfit.Add(item);
        }
        return outfit;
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
