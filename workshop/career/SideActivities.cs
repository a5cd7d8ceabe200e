/*
 * Plays one side activity per call, through the game's own screens. TryNextActivity walks the
 * Activities table in order, skips the entries that are not due or whose condition fails, and
 * stops at the first play method that returns true. The conditions read the screen, the client's
 * services or the server's account without tapping, while the play methods tap their way from the
 * town into the activity. A play method returns false if the activity proves impossible, and the
 * loop then returns to the town and goes on with the next entry. Due times, found activities, the
 * next slot price and the power at the last tower defeat carry over from one call to the next.
 */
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
sealed class SideActivities(Driver game, Action<string> report)
{
    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(2);
    /// <summary>
    /// Shorter than a day, so that a late start does not push the next one back: an activity done
    /// at 18:00 is due again at 14:00 on the following day.
    /// </summary>
    static readonly TimeSpan DailyPause = TimeSpan.FromHours(20);
    static readonly TimeSpan Hour = TimeSpan.FromHours(1);
    /// <summary>
    /// Works as "once" because the server's clock would have to advance 900 days for a repetition.
    /// It applies after a success; a failed attempt is still retried after half an hour.
    /// </summary>
    static readonly TimeSpan OnlyOnce = TimeSpan.FromDays(900);

    /// <summary>The price in gems of the only chest that contains premium.</summary>
    const int PremiumChestPrice = 180;

    /// <summary>
    /// Keyed by activity name, in server time. A name without an entry yields the default
    /// DateTimeOffset, the earliest possible time, so an activity that was never tried is due at
    /// once.
    /// </summary>
    readonly Dictionary<string, DateTimeOffset> _nextTimes = [];
    readonly HashSet<string> _foundActivities = [];
    /// <summary>
    /// The squad's power just after the last lost tower floor. It is 0 before the first attempt and
    /// after a win, which turns off the demand for stronger heroes in CanPlayNextFloor.
    /// </summary>
    int _powerAtDefeat;
    /// <summary>
    /// Serves as the gems needed to open "the shop", as the label of the button to tap, and as a
    /// progress mark: "premium" waits until it exceeds 250, which means that two slots are bought.
    /// The start value presumes a player who has not bought a slot yet.
    /// </summary>
    int _nextSlotPrice = 100;

    /// <summary>The names of all activities that the player has done so far.</summary>
    public IReadOnlySet<string> FoundActivities => _foundActivities;

    /// <summary>
    /// Relies on unique names in the table. Two entries with the same name would fill one place in
    /// the set, and the counts could never match.
    /// </summary>
    public bool AreAllFound => _foundActivities.Count == Activities.Length;

    /// <param name="onlyNew">If true, only starts an activity that the player has never done before.</param>
    /// <returns>False if no activity is possible now.</returns>
    public bool TryNextActivity(bool onlyNew = false)
    {
        // The scan starts at the top in each call, so an early entry that is due goes before the
        // later ones. The tower, with no pause, is repeated before the arena gets a turn, for as
        // long as CanPlayNextFloor holds.
        foreach (var (name, pause, isOpen, play) in Activities)
        {
            if (onlyNew && _foundActivities.Contains(name))
                continue;
            // The time is tested first, so that isOpen, which may run a turn on the server, is
            // evaluated just for activities that are due.
            if (game.Pair.Server.Time.Now < _nextTimes.GetValueOrDefault(name) || !isOpen())
                continue;

            // If the activity is interrupted by an exception or turns out to be impossible, it is tried again later.
            _nextTimes[name] = game.Pair.Server.Time.Now + Hour / 2;
            bool hasPlayed = play();
            if (!hasPlayed)
            {
                // The failed attempt may have left another screen open, but the next conditions
                // look for objects on the screen and the next taps start in the town.
                game.ReturnToTown();
                continue;
            }

            // Replaces the half hour set above. The clock is read again, so the pause counts from
            // the end of the activity, not from its start.
            _nextTimes[name] = game.Pair.Server.Time.Now + pause;
            if (_foundActivities.Add(name))
                report($"discovered {name}");
            return true;
        }
        return false;
    }

    /// <summary>
    /// The activities, the most rewarding ones first. Pause is the time before an activity is repeated.
    /// </summary>
    (string Name, TimeSpan Pause, Func<bool> IsOpen, Func<bool> Play)[] Activities =>
        field ??= [
            ("letters", Hour, () => Driver.IsVisible("new letter"), ReadLetters),
            ("quests", Hour / 6, () => true, CollectQuests),
            ("achievements", Hour, () => game.GetService<AchievementsStorage>().IsAnyReady, CollectAchievements),
            ("the daily gift", DailyPause, () => HasWon("camp_1_4"), CollectDailyGift),
            ("the shop", Hour, () => game.GetCurrencyAmount("hard") >= _nextSlotPrice, BuyCraftSlot),
            ("the tower", TimeSpan.Zero, CanPlayNextFloor, PlayTowerFloor),
            ("the arena", Hour / 2, () => IsArenaOpen && HasFood(4), FightInArena),
            (
                "the labyrinth",
                Hour,
                () => GetActivity<LabyrinthActivity>()?.IsOpen == true && HasFood(40),
                ExploreLabyrinth
            ),
            ("the town green", Hour, () => IsDailyMissionOpen && HasFood(10), FightDailyMission),
            ("the smithy", DailyPause, () => HasWon("camp_1_5") && ForgeableRecipe != null, ForgeByHand),
            ("a small quest", Hour / 2, () => IsCitizenWaiting && HasFood(10), HelpCitizen),
            ("spells", Hour, () => FreeSpell != null && IsSpellSlotFree, EquipSpell),
            ("the fair", Hour, () => Driver.IsVisible("candy") && HasFood(20), VisitFair),
            (
                "premium",
                OnlyOnce,
                () => _nextSlotPrice > 250 && game.GetCurrencyAmount("hard") >= PremiumChestPrice,
                EarnPremium
            ),
            ("a friend", OnlyOnce, () => HasWon("camp_1_7"), FindFriend),
            ("a duel", DailyPause, () => game.GetService<FriendsStorage>().Friends.Count > 0, FightFriend),
            ("a clan", OnlyOnce, () => HasWon("camp_1_9"), JoinClan),
            ("the clan's aid", DailyPause, () => Clan != null, AskForAid),
            ("the clan's boss", Hour, () => IsBossAvailable && HasFood(20), FightBoss),
            (
                "investments",
                Hour,
                () => Driver.IsVisible("investments") && game.GetCurrencyAmount("soft") > 20_000,
                Invest
            ),
        ];

    bool IsArenaOpen => RunTurn(turn => turn.Account.MeetsAll(turn.Account.Limits.OpeningPvpRequirements));
    /// <summary>
    /// The pattern does not match null, so this is also false if there is no daily mission activity
    /// at all.
    /// </summary>
    bool IsDailyMissionOpen => GetActivity<DailyMissions.DailyMissionActivity>() is { IsAllMisisonsComplete: false };
    bool IsCitizenWaiting => game.GetService<SmallQuestsController>().CurrentSmallQuest != null;
    bool IsSpellSlotFree => game.GetService<SpellStorage>().GetFirstFreeSlot() != null;
    /// <summary>
    /// The clan is tested first, so the boss data is not read for a player without a clan.
    /// </summary>
    bool IsBossAvailable => Clan != null && game.GetService<ClansStorage>().BossData.IsBossBattleAvailable;

    T RunTurn<T>(Func<Turn, T> action) => game.Pair.RunTurn(action);

    /// <summary>
    /// Asks the server's account, not the client's model, for the state of the mission.
    /// </summary>
    bool HasWon(string mission) => RunTurn(turn => turn.Account.GetMissionState(mission) == MissionState.Complete);

    bool HasFood(int food) => game.GetCurrencyAmount("food") >= food;

    /// <summary>
    /// Null if no activity of this type is listed, which the callers handle with ?. or a pattern.
    /// </summary>
    T GetActivity<T>() => game.GetService<ActivityStorage>().Activities.OfType<T>().FirstOrDefault();

    MyClanEntity Clan => game.GetService<ClansStorage>().PlayerClan;

    /// <summary>Taps the button until it disappears, but at most 20 times.</summary>
    void TapWhileVisible(string button)
    {
        // Searches again before each tap, because a tap may remove the button or bring up another
        // one. With three buttons that vanish when tapped, it taps three times and the fourth
        // search ends the loop. A match without a click point ends it too, and the limit stops it
        // at a button that stays.
        for (
            int i = 0;
            i < 20 && Screen.FindObjects(button) is [var one, ..] && Screen.FindClickPoint(one) != null;
            i++
        )
            game.Tap(one).Wait(ShortWait);
    }

    /// <summary>
    /// Opening the mail counts as success even if there is nothing to collect, so the next visit is
    /// an hour away rather than half an hour.
    /// </summary>
    bool ReadLetters()
    {
        game.Tap("menu-mail").Wait(ShortWait);
        if (Driver.IsVisible("Collect all"))
            game.Tap("Collect all").Wait(ShortWait);
        return true;
    }

    /// <summary>
    /// The condition in the table is always true, so the pause of ten minutes alone limits how
    /// often this runs.
    /// </summary>
    bool CollectQuests()
    {
        game.Tap("quests").Wait(ShortWait);
        TapWhileVisible("Collect");
        return true;
    }

    bool CollectAchievements()
    {
        game.SendUiMessage("show_player_profile_node").Tap("Achievements");
        TapWhileVisible("collect");
        return true;
    }

    /// <summary>
    /// Returns true even without a free gift, so the next look follows after 20 hours.
    /// </summary>
    bool CollectDailyGift()
    {
        game.Tap("Shop").Tap("Today").Wait(ShortWait);
        if (Driver.IsVisible("Free"))
            game.Tap("Free").Wait(ShortWait);
        return true;
    }

    /// <summary>Buys a craft slot. The shop sells three of them, at rising prices.</summary>
    bool BuyCraftSlot()
    {
        // Remembered because the purchase is judged by the change of this limit, not by what the
        // shop displays.
        int slotsBefore = game.GetService<PlayerLimits>().CraftSlotsCount;
        // The slot is found by its price as the button's text, so _nextSlotPrice must match the
        // shop exactly.
        game.Tap("Shop")
            .Tap("For the town")
            .Tap($"{_nextSlotPrice}")
            .Tap("use_ruby_popup_view.spend".Translate())
            .Wait(ShortWait * 2);
        if (game.GetService<PlayerLimits>().CraftSlotsCount == slotsBefore)
            throw new PlayException("The purchase did not add a craft slot.", Screen.Describe());
        report($"bought a craft slot for {_nextSlotPrice} gems");
        // Advances after the purchase is proven, so a failed one is retried at the same price. The
        // steps are 100, 250, 500 and then int.MaxValue, which keeps the shop closed once all
        // three slots are bought.
        _nextSlotPrice = _nextSlotPrice switch
        {
            100 => 250,
            250 => 500,
            _ => int.MaxValue,
        };
        return true;
    }

    // ---- battles ----

    int SquadPower => game.GetService<UnitStorage>().UnitsPowerForDeck;

    /// <summary>Whether the next floor looks weak enough. After a defeat, the heroes must get stronger first.</summary>
    bool CanPlayNextFloor()
    {
        if (!RunTurn(turn => turn.Account.MeetsAll(turn.Account.Limits.TowerLimits)) || !HasFood(10))
            return false;

        // TowerLevel is the floor to be played next. No mission is found for a level that the
        // configuration does not list, and the tower then counts as closed.
        var floor = BuiltContent.Game.Config.TowerMissions.Find(floor =>
            floor.Level == game.GetService<PlayerAccountInfo>().TowerLevel
        );
        // Both limits must be exceeded. After a defeat with a power of 1000, the squad needs more
        // than 1100, even if the floor itself is weaker.
        return floor != null && SquadPower > floor.Power && SquadPower > _powerAtDefeat * 1.1f;
    }

    bool PlayTowerFloor()
    {
        // Must be read before the battle, since a win is recognized by the level having risen
        // above it.
        int floor = game.GetService<PlayerAccountInfo>().TowerLevel;
        game.OpenActivitiesScreen().Tap("Tower").Wait(ShortWait).Tap("pay").EnterArena().FightUntilResult();
        bool isWon = game.GetService<PlayerAccountInfo>().TowerLevel > floor;
        // A defeat also returns true and the tower has no pause, so this value is what prevents an
        // immediate rematch with the same heroes.
        _powerAtDefeat = isWon ? 0 : SquadPower;
        report($"{(isWon ? "won" : "lost")} floor {floor} of the tower");
        return true;
    }

    bool FightInArena()
    {
        game.OpenActivitiesScreen().Tap("Arena").Wait(ShortWait);
        // The screen offers one of two buttons to start, so the free search is preferred where it
        // is visible.
        game.Tap(Driver.IsVisible("Find an opponent") ? "Find an opponent" : "pay");
        game.WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the opponent")
            .WaitForPlacement()
            .FightUntilResult();
        // The result is read from the screen after the battle, and any node but BattleWinNode is
        // reported as lost. A defeat still counts as having played.
        report($"{(Screen.CurrentNode == "BattleWinNode" ? "won" : "lost")} in the arena");
        return true;
    }

    /// <summary>Avoids battles where possible, and continues as long as there is food and a living hero.</summary>
    bool ExploreLabyrinth()
    {
        game.OpenActivitiesScreen().Tap("step").Wait(ShortWait).Tap("Enter");
        if (Screen.CurrentNode == "EnterLabyrinthNoHeroesPopupNode")
            return false; // A new hero does not have a weapon yet.
        // This popup does not appear on each visit, so its button is tapped just when it is there.
        if (Screen.CurrentNode == "EnterLabyrinthPopupNode")
            game.Tap("Go in");
        game.WaitForLabyrinth();

        var maze = game.GetService<LabyrinthController>();
        // Entering requires 40 food by the condition in the table, but once inside, the player
        // goes on down to 20.
        while (!maze.LabyrinthEntity.IsCompleted && HasFood(20) && IsAnyHeroAlive())
        {
            var cells = game.ReachableCells;
            // Takes the first reachable cell without a battle. If all of them are battles, it
            // takes the first one.
            var next = cells.Find(cell => cell.CellType != LayrinthCellType.battle) ?? cells[0];
            string cellBefore = maze.LabyrinthEntity.GetCurrentCell()?.Id;
            game.VisitCell(next);
            // A visited cell may open other screens, which must be closed before the next cell can
            // be chosen on the map.
            while (Screen.CurrentNode != "LabyrinthScreenNode")
                game.GoBack().Wait(ShortWait);

            // Without this test, a cell that cannot be entered would be chosen again and again, as
            // neither the food nor the map need change.
            bool hasMoved = maze.LabyrinthEntity.GetCurrentCell()?.Id != cellBefore;
            if (!hasMoved)
                break;
        }
        report($"explored {maze.LabyrinthEntity.CompletePercent} % of the labyrinth");
        return true;

        bool IsAnyHeroAlive() => maze.LabyrinthEntity.PlayerUnits.Exists(unit => unit.CurrentHealh > 0);
    }

    /// <summary>Fights the daily mission for a citizen.</summary>
    bool FightDailyMission()
    {
        game.OpenActivitiesScreen().Tap("Town green").Wait(ShortWait);
        if (!Driver.IsVisible("Fight"))
            return false;
        game.Tap("Fight").EnterArena().FightUntilResult();
        report($"{(Screen.CurrentNode == "BattleWinNode" ? "won" : "lost")} the daily mission");
        return true;
    }

    /// <summary>Taps the sword over a citizen, or its marker at the window's edge, and fights for him.</summary>
    bool HelpCitizen()
    {
        // A tap on the marker may leave the town on screen, so the tap is repeated until another
        // screen opens, at most three times.
        for (int i = 0; i < 3 && Screen.CurrentNode == Driver.TownNode; i++)
            game.Tap("sword").Wait(ShortWait);
        game.Tap("Fight").EnterArena().FightUntilResult();
        report($"{(Screen.CurrentNode == "BattleWinNode" ? "won" : "lost")} a small quest");
        return true;
    }

    /// <summary>Fights the hardest battle that is open, and then buys something at the stalls.</summary>
    bool VisitFair()
    {
        game.Tap("candy").Tap("To the fair").Wait(ShortWait);
        if (Driver.IsVisible("Fight"))
        {
            game.Tap("Fight").EnterArena().FightUntilResult();
            report($"{(Screen.CurrentNode == "BattleWinNode" ? "won" : "lost")} at the fair");
            game.Tap("Leave").Wait(ShortWait);
        }
        // The 20 candies are both the amount required and the label of the offer that is tapped.
        // The visit counts as success even without a battle or a purchase.
        if (Driver.IsVisible("The stalls") && game.GetCurrencyAmount("event_ny_candy") >= 20)
            game.Tap("The stalls").Tap("20").Wait(ShortWait);
        return true;
    }

    /// <summary>
    /// If nobody can be challenged, the false result leads to another look after half an hour,
    /// while a duel that was fought blocks the next one for 20 hours.
    /// </summary>
    bool FightFriend()
    {
        game.Tap("Friends").Wait(ShortWait);
        var duelButton = Screen
            .FindObjects("duel")
            .FirstOrDefault(button => button.GetComponent<Button>().Interactable);
        if (duelButton == null)
            return false; // Friends who are offline cannot be challenged.

        game.Tap(duelButton)
            .WaitUntil(() => Screen.CurrentNode == "PreBattleScreen", "the duel")
            .WaitForPlacement()
            .FightUntilResult();
        report($"{(Screen.CurrentNode == "BattleWinNode" ? "won" : "lost")} a duel");
        return true;
    }

    bool FightBoss()
    {
        game.Tap("Clan").Tap("Our clan").Tap("fight").Tap("Fight").EnterArena().FightUntilResult();
        report("fought the clan boss");
        return true;
    }

    // ---- other activities ----

    /// <summary>A recipe that can be forged by hand now; null if there is none, or no free craft slot.</summary>
    string ForgeableRecipe =>
        RunTurn(turn =>
        {
            if (turn.Account.RunningCrafts.Count == turn.Account.Limits.CraftSlotLimit)
                return null;
            // The query is lazy and is evaluated by FirstOrDefault below, still within the turn
            // that it reads from.
            var forged = turn
                .Account.GetKnownRecipes()
                .Where(recipe =>
                    turn.Content.Tables.ForgedRecipes.Contains(recipe.TemplateId) && turn.CanUseRecipe(recipe)
                );
            return forged
                .FirstOrDefault(recipe => recipe.Ingredients.TrueForAll(part => HasIngredient(turn, part)))
                ?.TemplateId;
        });

    /// <summary>
    /// An ingredient that is not counted by amount is never regarded as available, so recipes with
    /// such a part are passed over. For an amount of 3, the account must hold at least 3.
    /// </summary>
    static bool HasIngredient(Turn turn, ShortItemDto ingredient) =>
        ingredient.Type.IsAmount && turn.Account.CountItems(ingredient.Id) >= ingredient.Value;

    bool ForgeByHand()
    {
        // The condition merely tested that a recipe exists, so it is determined again here to know
        // which one to open.
        string recipe = ForgeableRecipe;
        game.OpenForge(recipe).DoForgeWork().Tap("Collect");
        report($"forged {recipe} by hand");
        return true;
    }

    /// <summary>
    /// Null if no owned spell is outside the slots. EquipSpell relies on the table's condition
    /// having ruled this out just before.
    /// </summary>
    SpellItem FreeSpell =>
        game.GetService<SpellStorage>()
            .Spells.Values.FirstOrDefault(spell => spell.ItemCount > 0 && !spell.IsSpellInSlot);

    /// <summary>Drags a spell to the first free slot.</summary>
    bool EquipSpell()
    {
        var spell = FreeSpell;
        // Spells are equipped in the laboratory, so without one, or at level 0, the attempt is
        // given up and repeated later.
        if (game.GetService<PlayerHouses>().Laboratory is not { Level.Value: > 0 } laboratory)
            return false;
        game.Tap(laboratory.Name).Tap("Spells").Drag($"icon_{spell.ItemId}", "plus");
        // The model is checked because a drag that misses its target would otherwise go unnoticed.
        if (!spell.IsSpellInSlot)
            throw new PlayException("The spell is not in a slot.", Screen.Describe());
        report($"equipped the spell {spell.ItemId}");
        return true;
    }

    /// <summary>Buys the most expensive chest, which is the only way to premium without a payment.</summary>
    bool EarnPremium()
    {
        game.Tap("Shop")
            .Tap("Today")
            .Tap($"{PremiumChestPrice}")
            .Tap("use_ruby_popup_view.spend".Translate())
            .Wait(ShortWait * 2)
            .ReturnToTown();
        // Premium is checked on the account after the return to the town. An exception here leaves
        // the half-hour retry in place instead of OnlyOnce.
        if (!game.GetService<PlayerAccountInfo>().IsPremium.Value)
            throw new PlayException("The chest did not contain premium.", Screen.Describe());
        report($"got a day of premium from a chest for {PremiumChestPrice} gems");
        return true;
    }

    /// <summary>
    /// A friend in the list is what opens "a duel", whose condition is a list that is not empty.
    /// </summary>
    bool FindFriend()
    {
        game.Tap("Friends").Tap("name").TypeText("ashf").Wait(ShortWait).Tap("Add friend").Wait(20).Tap("clear");
        report($"has {game.GetService<FriendsStorage>().Friends.Count} friends");
        return true;
    }

    bool JoinClan()
    {
        game.Tap("Clan").WaitForIdle();
        // Clan is read from the storage each time, so this sees the state after the tap, and a
        // player who already has a clan does not try to join another.
        if (Clan == null)
            game.Tap("Join").Wait(ShortWait);
        report($"joined the clan {Clan?.ClanName}");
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
            .Wait(ShortWait)
            .GoBack();
        // Helps with the first request that offers a "Give" button, if there is one.
        if (Screen.FindObjects("Give") is [var give, ..])
            game.Tap(give).Tap("confirm").Wait(ShortWait);
        // Leaves time for aid to arrive, so that it can be collected in the same visit.
        game.Wait(TimeSpan.FromMinutes(4));
        if (Driver.IsVisible("Collect"))
            game.Tap("Collect").Wait(ShortWait);
        return true;
    }

    bool Invest()
    {
        game.Tap("investments");
        // An introduction may come first and is passed if it is shown.
        if (Driver.IsVisible("Show me"))
            game.Tap("Show me");
        game.Tap("invest").Tap("stage").Wait(ShortWait);
        report("has invested");
        return true;
    }
}
