namespace Korvo.Workshop;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Achievements;
using Korvo.Game.DTO;
using Korvo.Game.Labyrinth;
using Korvo.Game.Player;
using Korvo.Game.SmallQuests;
using Korvo.Game.Spells;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Social;

/// <summary>
/// What the player does besides the story, such as the tower, the arena and clans. He starts each activity by taps in
/// the town, as soon as it is possible.
/// </summary>
sealed class SideActivities(Driver game, Action<string> tell)
{
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(2);
    static readonly TimeSpan Day = TimeSpan.FromHours(20);
    static readonly TimeSpan Hour = TimeSpan.FromHours(1);
    static readonly TimeSpan OnlyOnce = TimeSpan.FromDays(900);

    /// <summary>The price in gems of the only chest that contains premium.</summary>
    const int PremiumChest = 180;

    readonly Dictionary<string, DateTimeOffset> _next = [];
    readonly HashSet<string> _known = [];
    int _powerAtDefeat;
    int _nextPlace = 100;

    /// <summary>The names of all activities that the player has done so far.</summary>
    public IReadOnlySet<string> FoundActivities => _known;

    public bool AreAllFound => _known.Count == Activities.Length;

    /// <param name="onlyNew">If true, only starts an activity that the player has never done before.</param>
    /// <returns>False if no activity is possible now.</returns>
    public bool TryNextActivity(bool onlyNew = false)
    {
        foreach (var (name, again, isOpen, play) in Activities)
        {
            if (onlyNew && _known.Contains(name))
                continue;
            if (game.Pair.Server.Time.Now < _next.GetValueOrDefault(name) || !isOpen())
                continue;
            _next[name] = game.Pair.Server.Time.Now + Hour / 2;
            if (!play())
            {
                game.ReturnToTown();
                continue;
            }
            _next[name] = game.Pair.Server.Time.Now + again;
            if (_known.Add(name))
                tell($"has found {name}");
            return true;
        }
        return false;
    }

    /// <summary>
    /// The activities, the most rewarding ones first. Again is the pause before an activity is repeated.
    /// </summary>
    (string Name, TimeSpan Again, Func<bool> IsOpen, Func<bool> Play)[] Activities =>
        field ??= [
            ("letters", Hour, () => Screen.FindObjects("new letter") is [_, ..], ReadLetters),
            ("quests", Hour / 6, () => true, CollectQuests),
            ("achievements", Hour, () => game.Get<AchievementsStorage>().IsAnyReady, CollectAchievements),
            ("the gift of the day", Day, () => HasWon("camp_1_4"), TakeGift),
            ("the shop", Hour, () => game.GetCurrencyAmount("hard") >= _nextPlace, BuyCraftSlot),
            ("the tower", TimeSpan.Zero, CanPlayNextFloor, PlayTowerFloor),
            ("the arena", Hour / 2, () => IsArenaOpen && HasFood(4), FightInArena),
            (
                "the labyrinth",
                Hour,
                () => GetActivity<LabyrinthActivity>()?.IsOpen == true && HasFood(40),
                ExploreLabyrinth
            ),
            ("the common", Hour, () => IsDailyMissionOpen && HasFood(10), FightDailyMission),
            ("the smithy", Day, () => HasWon("camp_1_5") && ForgeableRecipe != null, ForgeByHand),
            ("a small quest", Hour / 2, () => IsCitizenWaiting && HasFood(10), HelpCitizen),
            ("spells", Hour, () => FreeSpell != null && IsSpellSlotFree, EquipSpell),
            ("the fair", Hour, () => Screen.FindObjects("candy") is [_, ..] && HasFood(20), VisitFair),
            (
                "premium",
                OnlyOnce,
                () => _nextPlace > 250 && game.GetCurrencyAmount("hard") >= PremiumChest,
                EarnPremium
            ),
            ("a friend", OnlyOnce, () => HasWon("camp_1_7"), FindFriend),
            ("a duel", Day, () => game.Get<FriendsStorage>().Friends.Count > 0, FightFriend),
            ("a clan", OnlyOnce, () => HasWon("camp_1_9"), JoinClan),
            ("the clan's aid", Day, () => Clan != null, AskForAid),
            ("the clan's boss", Hour, () => IsBossAvailable && HasFood(20), FightBoss),
            (
                "investments",
                Hour,
                () => Screen.FindObjects("investments") is [_, ..] && game.GetCurrencyAmount("soft") > 20_000,
                Invest
            ),
        ];

    bool IsArenaOpen => RunTurn(turn => turn.Account.MeetsAll(turn.Account.Limits.OpeningPvpRequirements));
    bool IsDailyMissionOpen => GetActivity<DailyMissions.DailyMissionActivity>() is { IsAllMisisonsComplete: false };
    bool IsCitizenWaiting => game.Get<SmallQuestsController>().CurrentSmallQuest != null;
    bool IsSpellSlotFree => game.Get<SpellStorage>().GetFirstFreeSlot() != null;
    bool IsBossAvailable => Clan != null && game.Get<ClansStorage>().BossData.IsBossBattleAvailable;

    T RunTurn<T>(Func<Turn, T> ask) => game.Pair.RunTurn(ask);

    bool HasWon(string mission) => RunTurn(turn => turn.Account.GetMissionState(mission) == MissionState.Complete);

    bool HasFood(int food) => game.GetCurrencyAmount("food") >= food;

    T GetActivity<T>() => game.Get<ActivityStorage>().Activities.OfType<T>().FirstOrDefault();

    MyClanEntity Clan => game.Get<ClansStorage>().PlayerClan;

    /// <summary>Taps the button until it disappears, but at most 20 times.</summary>
    void TapWhileVisible(string button)
    {
        for (
            int i = 0;
            i < 20 && Screen.FindObjects(button) is [var one, ..] && Screen.FindClickPoint(one) != null;
            i++
        )
            game.Tap(one).Wait(Moment);
    }

    bool ReadLetters()
    {
        game.Tap("menu-mail").Wait(Moment);
        if (Screen.FindObjects("Collect all") is [_, ..])
            game.Tap("Collect all").Wait(Moment);
        return true;
    }

    bool CollectQuests()
    {
        game.Tap("quests").Wait(Moment);
        TapWhileVisible("Collect");
        return true;
    }

    bool CollectAchievements()
    {
        game.SendMessage("show_player_profile_node").Tap("Achievements");
        TapWhileVisible("collect");
        return true;
    }

    bool TakeGift()
    {
        game.Tap("Shop").Tap("Today").Wait(Moment);
        if (Screen.FindObjects("Free") is [_, ..])
            game.Tap("Free").Wait(Moment);
        return true;
    }

    /// <summary>Buys a craft slot. The shop sells three of them, at rising prices.</summary>
    bool BuyCraftSlot()
    {
        int places = game.Get<PlayerLimits>().CraftSlotsCount;
        game.Tap("Shop")
            .Tap("For the town")
            .Tap($"{_nextPlace}")
            .Tap("use_ruby_popup_view.spend".Translate())
            .Wait(Moment * 2);
        if (game.Get<PlayerLimits>().CraftSlotsCount == places)
            throw new PlayException("The shop has sold him no place.", Screen.Describe());
        tell($"buys a place for a craft for {_nextPlace} gems");
        _nextPlace = _nextPlace switch
        {
            100 => 250,
            250 => 500,
            _ => int.MaxValue,
        };
        return true;
    }

    // ---- battles ----

    int Power => game.Get<UnitStorage>().UnitsPowerForDeck;

    /// <summary>Whether the next floor looks weak enough. After a defeat, the heroes must get stronger first.</summary>
    bool CanPlayNextFloor()
    {
        if (!RunTurn(turn => turn.Account.MeetsAll(turn.Account.Limits.TowerLimits)) || !HasFood(10))
            return false;
        var floor = BuiltContent.Game.Config.TowerMissions.Find(floor =>
            floor.Level == game.Get<PlayerAccountInfo>().TowerLevel
        );
        return floor != null && Power > floor.Power && Power > _powerAtDefeat * 1.1f;
    }

    bool PlayTowerFloor()
    {
        int floor = game.Get<PlayerAccountInfo>().TowerLevel;
        game.OpenActivitiesScreen().Tap("Tower").Wait(Moment).Tap("pay").EnterArena().FightUntilResult();
        _powerAtDefeat = game.Get<PlayerAccountInfo>().TowerLevel > floor ? 0 : Power;
        tell($"{(_powerAtDefeat == 0 ? "wins" : "loses")} floor {floor} of the tower");
        return true;
    }

    bool FightInArena()
    {
        game.OpenActivitiesScreen().Tap("Arena").Wait(Moment);
        game.Tap(Screen.FindObjects("Find an opponent") is [_, ..] ? "Find an opponent" : "pay");
        game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the rival")
            .WaitForPlacement()
            .FightUntilResult();
        tell($"{(Screen.CurrentNode == "BattleWinNode" ? "wins" : "loses")} in the arena");
        return true;
    }

    /// <summary>Avoids battles where possible, and continues as long as there is food and a living hero.</summary>
    bool ExploreLabyrinth()
    {
        game.OpenActivitiesScreen().Tap("step").Wait(Moment).Tap("Enter");
        if (Screen.CurrentNode == "EnterLabyrinthNoHeroesPopupNode")
            return false; // A new hero does not have a weapon yet.
        if (Screen.CurrentNode == "EnterLabyrinthPopupNode")
            game.Tap("Go in");
        game.WaitForLabyrinth();
        var maze = game.Get<LabyrinthController>();
        while (!maze.LabyrinthEntity.IsCompleted && HasFood(20) && IsSomebodyAlive())
        {
            var next = game.ReachableCells.MinBy(cell => cell.CellType == LayrinthCellType.battle);
            string before = maze.LabyrinthEntity.GetCurrentCell()?.Id;
            game.VisitCell(next);
            while (Screen.CurrentNode != "LabyrinthScreenNode")
                game.GoBack().Wait(Moment);
            if (maze.LabyrinthEntity.GetCurrentCell()?.Id == before)
                break;
        }
        tell($"has explored {maze.LabyrinthEntity.CompletePercent} % of the labyrinth");
        return true;

        bool IsSomebodyAlive() => maze.LabyrinthEntity.PlayerUnits.Exists(unit => unit.CurrentHealh > 0);
    }

    /// <summary>Fights the daily mission for a citizen.</summary>
    bool FightDailyMission()
    {
        game.OpenActivitiesScreen().Tap("On the common").Wait(Moment);
        if (Screen.FindObjects("Fight") is [])
            return false;
        game.Tap("Fight").EnterArena().FightUntilResult();
        tell($"{(Screen.CurrentNode == "BattleWinNode" ? "wins" : "loses")} on the common");
        return true;
    }

    /// <summary>Taps the sword over a citizen, or its marker at the window's edge, and fights for him.</summary>
    bool HelpCitizen()
    {
        for (int i = 0; i < 3 && Screen.CurrentNode == Driver.Town; i++)
            game.Tap("sword").Wait(Moment);
        game.Tap("Fight").EnterArena().FightUntilResult();
        tell($"{(Screen.CurrentNode == "BattleWinNode" ? "wins" : "loses")} a small quest");
        return true;
    }

    /// <summary>Fights the hardest battle that is open, and then buys something at the stalls.</summary>
    bool VisitFair()
    {
        game.Tap("candy").Tap("To the fair").Wait(Moment);
        if (Screen.FindObjects("Fight") is [_, ..])
        {
            game.Tap("Fight").EnterArena().FightUntilResult();
            tell($"{(Screen.CurrentNode == "BattleWinNode" ? "wins" : "loses")} at the fair");
            game.Tap("Leave").Wait(Moment);
        }
        if (Screen.FindObjects("The stalls") is [_, ..] && game.GetCurrencyAmount("event_ny_candy") >= 20)
            game.Tap("The stalls").Tap("20").Wait(Moment);
        return true;
    }

    bool FightFriend()
    {
        game.Tap("Friends").Wait(Moment);
        // Friends who are offline cannot be challenged.
        if (
            Screen.FindObjects("duel").FirstOrDefault(button => button.GetComponent<Button>().Interactable)
            is not { } duel
        )
            return false;
        game.Tap(duel)
            .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel")
            .WaitForPlacement()
            .FightUntilResult();
        tell($"{(Screen.CurrentNode == "BattleWinNode" ? "wins" : "loses")} a duel");
        return true;
    }

    bool FightBoss()
    {
        game.Tap("Clan").Tap("Our clan").Tap("fight").Tap("Fight").EnterArena().FightUntilResult();
        tell("has fought the clan's boss");
        return true;
    }

    // ---- other activities ----

    /// <summary>A recipe that can be forged by hand now; null if there is none, or no free craft slot.</summary>
    string ForgeableRecipe =>
        RunTurn(turn =>
        {
            if (turn.Account.RunningCrafts.Count == turn.Account.Limits.CraftSlotLimit)
                return null;
            var forged = turn
                .Account.GetKnownRecipes()
                .Where(recipe =>
                    turn.Content.Rules.ForgedRecipes.Contains(recipe.TemplateId) && turn.CanUseRecipe(recipe)
                );
            return forged
                .FirstOrDefault(recipe => recipe.Ingredients.TrueForAll(part => HasIngredient(turn, part)))
                ?.TemplateId;
        });

    static bool HasIngredient(Turn turn, ShortItemDto ingredient) =>
        ingredient.Type.IsAmount && turn.Account.CountItems(ingredient.Id) >= ingredient.Value;

    bool ForgeByHand()
    {
        string recipe = ForgeableRecipe;
        game.OpenForge(recipe).DoForgeWork().Tap("Collect");
        tell($"has forged {recipe} by hand");
        return true;
    }

    SpellItem FreeSpell =>
        game.Get<SpellStorage>().Spells.Values.FirstOrDefault(spell => spell.ItemCount > 0 && !spell.IsSpellInSlot);

    /// <summary>Drags a spell to the first free slot.</summary>
    bool EquipSpell()
    {
        var spell = FreeSpell;
        if (game.Get<PlayerHouses>().Laboratory is not { Level.Value: > 0 } laboratory)
            return false;
        game.Tap(laboratory.Name).Tap("Spells").Drag($"icon_{spell.ItemId}", "plus");
        if (!spell.IsSpellInSlot)
            throw new PlayException("The spell is in no slot.", Screen.Describe());
        tell($"takes {spell.ItemId} into battle from now on");
        return true;
    }

    /// <summary>Buys the most expensive chest, which is the only way to premium without a payment.</summary>
    bool EarnPremium()
    {
        game.Tap("Shop")
            .Tap("Today")
            .Tap($"{PremiumChest}")
            .Tap("use_ruby_popup_view.spend".Translate())
            .Wait(Moment * 2)
            .ReturnToTown();
        if (!game.Get<PlayerAccountInfo>().IsPremium.Value)
            throw new PlayException("The chest had no premium in it.", Screen.Describe());
        tell($"has premium for a day, out of a chest for {PremiumChest} gems");
        return true;
    }

    bool FindFriend()
    {
        game.Tap("Friends").Tap("name").TypeText("ashf").Wait(Moment).Tap("Add friend").Wait(20).Tap("clear");
        tell($"has {game.Get<FriendsStorage>().Friends.Count} friends");
        return true;
    }

    bool JoinClan()
    {
        game.Tap("Clan").WaitForIdle();
        if (Clan == null)
            game.Tap("Join").Wait(Moment);
        tell($"is in the clan {Clan?.ClanName}");
        return true;
    }

    bool AskForAid()
    {
        game.Tap("Clan")
            .Tap("tabs/Aid")
            .Tap("Ask for aid")
            .Tap("tabs/Materials")
            .Tap("plank")
            .Tap("confirm")
            .Wait(Moment)
            .GoBack();
        if (Screen.FindObjects("Give") is [var give, ..])
            game.Tap(give).Tap("confirm").Wait(Moment);
        game.Wait(TimeSpan.FromMinutes(4));
        if (Screen.FindObjects("Collect") is [_, ..])
            game.Tap("Collect").Wait(Moment);
        return true;
    }

    bool Invest()
    {
        game.Tap("investments");
        if (Screen.FindObjects("Show me") is [_, ..])
            game.Tap("Show me");
        game.Tap("invest").Tap("stage").Wait(Moment);
        tell("has invested");
        return true;
    }
}
