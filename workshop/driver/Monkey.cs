namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Battle;
using Korvo.Battle.WorldSpace;
using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO.Quests;
using Korvo.Game.Player;
using Korvo.Game.Quests;
using Korvo.LocalServer;
using Korvo.Social;
using Korvo.Tasks;
using Korvo.UI;

/// <summary>
/// Taps, drags, types, waits and goes back at random, often faster than the screens change. Nothing may fail or block
/// the player. The back button must always lead to the town, and there the client and the server must agree.
/// </summary>
/// <param name="battleEvery">
/// Of this many routes, one starts with a battle, because random taps rarely get that far.
/// </param>
public sealed class Monkey(Driver driver, int seed, TextWriter output, int battleEvery = 5)
{
    const int StepsBetweenChecks = 50;
    const int StepsBetweenFailures = 60;
    const int MaxLogLines = 30;
    const int MaxIdleSeconds = 15;
    const int MaxBusySeconds = 180;

    /// <summary>Logged by the client when the game starts.</summary>
    const string GameStartLog = "InitStarted|";

    /// <summary>Logged by the client when it is filled with data that does not come from a server.</summary>
    const string MockPlayerLog = $"|{nameof(UpLocalMockTask)};";

    /// <summary>Errors that the client may log.</summary>
    static readonly string[] ExpectedErrors =
    [
        // The server refuses many random requests. If a handler crashes instead, the server's own log shows it.
        "UI ERROR |error_",
        "BATTLE ERROR |error_",
        "REMOTE ERROR |error_",
        "UI ERROR |Friends duel ",
        "The new name was refused",
        // There is no browser for the payment page, and after a while the shop reports this.
        "PAYMENT ERROR |Error on product purchase PageNotOpened",
        // A long wait passes in a single frame, after which a battle skips steps and reports it.
        "BATTLE ERROR MissedBattleStep",
        // After such a long wait, an invitation can expire in the frame in which it arrives, a duel can end before the
        // player is ready, and an interrupted battle can end while he returns to it.
        "The duel data could not be retrieved",
        "Error in battle ready: error_battle_over",
        "Server invite response is wrong type",
        // The player leaves a clan while its chat is open.
        "CHAT_CHANNELS: Active channel deleted",
        // Servers stop, and connections break.
        "onnect",
        "Technical work update error",
        "Can't download",
    ];

    /// <summary>
    /// Allows one more error after all content was loaded again: the settings look for texts that are gone.
    /// </summary>
    static readonly string[] ExpectedErrorsAfterReset = [.. ExpectedErrors, "Locale json is empty"];

    static readonly string[] SampleTexts =
    [
        "a",
        "Korvo",
        "12",
        "-1",
        "99999999999",
        " ",
        "<b>bold</b>",
        "Кузнец",
        "대장간",
    ];

    readonly Random _random = new(seed);
    readonly Queue<string> _lastSteps = [];
    readonly HashSet<string> _visitedNodes = [];
    readonly Dictionary<(string Node, string Name), int> _tapCounts = [];
    readonly RandomFailures _failures = new(driver, new(seed));
    readonly RandomEvents _events = new(driver, new(seed));
    readonly RandomRoutes _routes = new(driver, new(seed));
    readonly SeenWindows _seenWindows = new();

    /// <summary>
    /// Whether a tester's function has filled the client with a new player whom no server knows. The missions of the
    /// real player stay closed until the game restarts.
    /// </summary>
    bool _hasMockPlayer;

    /// <summary>The nodes of the navigation graph that the monkey has visited.</summary>
    public IReadOnlySet<string> VisitedNodes => _visitedNodes;

    /// <summary>
    /// The longest wait in seconds that the current screen allows. Long waits pass in long frames. No long frame is
    /// allowed while the game starts or a friend can accept a duel. In a battle, only one is allowed, because the
    /// result opens by itself, and its windows need normal frames to load.
    /// </summary>
    double MaxWaitSeconds
    {
        get
        {
            bool isScreenOpen = Screen.Graph?.Current is KorvoUIScreenNode { Name: not "BattleLoadingNode" };
            if (!isScreenOpen || driver.GetService<FriendsDuelController>().GetLastDuelData() != null)
                return 30;

            bool isInBattle = SceneObject.FindActiveComponents<DummyPool>().Length > 0;
            return isInBattle ? 50 : double.MaxValue;
        }
    }

    TutorialType TutorialStep => driver.GetService<PlayerAccountInfo>().TutorialStep.Value;

    /// <summary>
    /// True during a lesson of the tutorial that the player cannot leave: its battles restart until they are won, and
    /// the back button is disabled.
    /// </summary>
    bool IsLockedInTutorial =>
        driver.GetService<BackButton>().Mode == BackButton.InputMode.None
        || TutorialStep < TutorialType.Soft
            && (
                Screen.CurrentNode is null or "TutorialCityScreenNode"
                || driver.GetService<QuestData>().AllQuests.Exists(quest => quest.Target is BattleQuest)
                || Screen.CurrentNode.StartsWith("Dialog")
                || Scenes.Find("Scene_Battle") != null
            );

    public void Run(int steps)
    {
        output.WriteLine($"The monkey runs {steps} steps with the seed {seed}.");
        int step = 1;
        void RecordWindows() => _seenWindows.RecordVisibleWindows($"{seed}, step {step}");
        driver.Pair.FrameCompleted += RecordWindows;
        try
        {
            for (; step <= steps; step++)
            {
                _failures.RestoreServerIfDue();
                if (step % StepsBetweenChecks == 1 && TutorialStep == TutorialType.Finished && !IsLockedInTutorial)
                    StartRandomRoute(step / StepsBetweenChecks);
                if (_random.Next(StepsBetweenFailures) == 0)
                    LogStep(_failures.StartRandomFailure());
                else if (!TryTutorialStep() && !TryBattleMove() && !TryLabyrinthMove())
                    DoRandomAction();
                _visitedNodes.Add(Screen.CurrentNode);
                CheckLogs();
                if (step % StepsBetweenChecks == 0 || step == steps)
                    CheckState();
            }
        }
        catch (Exception e) when (e is PlayException or TimeoutException)
        {
            string picture = $"Monkey {seed} {step}";
            if (driver.Pair.Faults.Count == 0)
                driver.SaveScreenshot(picture); // After a fault, no more frames can run.
            throw new PlayException(
                $"Step {step} of the monkey with the seed {seed} failed: {e.Message}",
                $"Last steps: {string.Join("; ", _lastSteps)}\nTo repeat it: monkey {step} {seed}. Screenshot: \"{picture}\".\n"
                    + $"The end of the client's log:\n{string.Join('\n', driver.Pair.Log.TakeLast(MaxLogLines))}"
            );
        }
        finally
        {
            driver.Pair.FrameCompleted -= RecordWindows;
        }
        output.WriteLine(
            _seenWindows.UnseenWindows is [_, ..] missing
                ? $"Windows that no monkey has opened yet: {string.Join(", ", missing)}."
                : "The monkeys have opened every window."
        );
    }

    /// <summary>
    /// Waits, but no longer than the current screen allows. Some screens, such as the login, close by themselves.
    /// </summary>
    public void WaitAtMost(double seconds)
    {
        driver.WaitForIdle();
        driver.Wait(Math.Min(seconds, MaxWaitSeconds));
    }

    /// <summary>Called after each step, so that an error is reported with the step that caused it.</summary>
    void CheckLogs()
    {
        string[] expected = _visitedNodes.Contains("ResetAllContentPopupNode")
            ? ExpectedErrorsAfterReset
            : ExpectedErrors;
        PlaySession.ThrowOnLoggedErrors(driver.Pair, expected);

        foreach (string line in driver.Pair.Log)
        {
            if (line.Contains(GameStartLog))
                _hasMockPlayer = false;
            if (line.Contains(MockPlayerLog))
                _hasMockPlayer = true;
        }
        driver.Pair.Log.RemoveAll(line => expected.Any(line.Contains));
        driver.Pair.Log.RemoveRange(0, Math.Max(0, driver.Pair.Log.Count - MaxLogLines));
    }

    /// <summary>
    /// Starts a battle, or else applies a random event and follows a random route, each of them half of the time.
    /// </summary>
    void StartRandomRoute(int number)
    {
        if (number % battleEvery == battleEvery - 1)
        {
            StartBattle();
            return;
        }
        if (_random.Next(2) == 0)
            LogStep(_events.ApplyRandomEvent());
        if (_random.Next(2) > 0)
            return;
        var (name, go) = _routes.PickRandomRoute();
        LogStep(name);
        driver.WaitForIdle().ReturnToTown();
        try
        {
            if (Driver.IsVisible("Battle"))
                go(); // Routes only work if English names can be found.
        }
        // A dialogue or popup has interrupted the route. If the monkey is really stuck, the next return to the town
        // fails.
        catch (PlayException e)
        {
            LogStep("was interrupted: " + e.Message.Split('\n')[0]);
        }
    }

    /// <summary>Starts a random mission that is open, and gives the player its price.</summary>
    void StartBattle()
    {
        var open = BuiltContent
            .Game.Tables.Enemies.Keys.Select(driver.GetService<CampaignStorage>().FindMissionByName)
            .Where(mission => mission is { IsCanStartMission: true })
            .ToArray();
        string id = PickRandom(open).ID;
        LogStep($"battle {id}");
        driver.Pair.RunTurn(turn => turn.GrantBeyondLimits(turn.Content.FindMission(id).Price));
        driver.WaitForIdle().ReturnToTown().SendUiMessage("TryStartMission@" + id);
        if (Screen.CurrentNode == "PlayerNotReadyPopupNode")
            driver.Tap("prepare_battle.continue".Translate());
    }

    /// <summary>Follows the tutorial half of the time, because random taps would rarely complete a lesson.</summary>
    bool TryTutorialStep()
    {
        bool isAtForge = Screen.CurrentNode == ForgeActions.ForgeNode;
        bool isTaught = TutorialPlayer.HighlightedPoint != null || TutorialStep != TutorialType.Finished && isAtForge;
        if (!isTaught || _random.Next(2) > 0)
            return false;
        LogStep("as shown");
        try
        {
            return new TutorialPlayer(driver).DoNextStep();
        }
        catch (PlayException) when (isAtForge && !ForgeActions.IsOpen) // the mini-game has restarted
        {
            return true;
        }
    }

    /// <summary>Makes a sensible move half of the time. With random taps alone, a round would rarely end.</summary>
    bool TryBattleMove()
    {
        if (
            Screen.CurrentNode is not ("PreBattleScreen" or "BattleScreenNode")
            || !PlacementActions.IsOpen
            || _random.Next(2) == 0
        )
            return false;
        if (Screen.CurrentNode == "BattleScreenNode")
        {
            LogStep("watch");
            driver.Wait(_random.NextDouble() * 8);
        }
        else if (_random.Next(3) == 0 && Screen.FindObjects("Fight!").FirstOrDefault() is { } fight)
            ActAt("tap", Driver.GetScreenPoint(fight), point => driver.Tap(point));
        else
            PlaceHero();
        return true;
    }

    /// <summary>Drags a hero to a random cell of his side, preferably one who is already on the field.</summary>
    void PlaceHero()
    {
        var heroes = PlacementActions
            .Ghosts.Ghosts.Where(ghost => PlacementActions.Ghosts.GetGhostCard(ghost.UnitId))
            .ToArray();
        if (heroes is [])
            return;

        var placed = Array.FindAll(heroes, hero => hero.IsGhostOnField);
        var candidates = placed is [] || _random.Next(2) == 0 ? heroes : placed;
        var size = PlacementActions.Grid.GridSize;
        var ownCells = WorldGrid.AllCells(size).Where(cell => cell.X < size.X / 3).ToArray();

        var hero = PickRandom(candidates);
        var goal = PickRandom(ownCells);
        LogStep($"place {hero.UnitId} {goal.X},{goal.Y}");
        driver.PlaceHero(hero, goal);
    }

    /// <summary>Taps a reachable cell half of the time. Cells are no buttons, so other taps rarely hit one.</summary>
    bool TryLabyrinthMove()
    {
        if (Screen.CurrentNode != "LabyrinthScreenNode" || Screen.Graph.IsTransitioning || _random.Next(2) == 0)
            return false;

        var cells = driver.ReachableCells.FindAll(cell => cell.LabyrinthCellBehaviour);
        if (cells.Count == 0)
            return false; // The dungeon of a new run is not built yet.

        var cell = PickRandom(cells.ToArray());
        LogStep($"cell {cell.Id}");
        driver.TapCell(cell);
        if (Screen.FindObjects("Go there").Concat(Screen.FindObjects("Fight")).FirstOrDefault() is { } go)
            driver.Tap(go);
        return true;
    }

    void DoRandomAction()
    {
        switch (_random.Next(100))
        {
            case < 50:
                ActAt("tap", PickTarget(), point => driver.Tap(point));
                break;
            case < 65:
                ActAt("touch", PickTarget(), point => driver.TapWithoutWaiting(point).Pair.Step(_random.Next(8)));
                break;
            case < 70:
                ActAt("tap", PickPoint(), point => driver.Tap(point));
                break;
            case < 78:
                ActAt(
                    "drag",
                    _random.Next(2) == 0 ? PickTarget() : PickPoint(),
                    point => driver.Drag(point, PickPoint() * 1.2f - new Vector2(100))
                );
                break;
            case < 82:
                ActAt("scroll", PickPoint(), point => driver.Scroll(point, _random.Next(-20, 21)));
                break;
            case < 86:
                LogStep("type");
                driver.TypeText(SampleTexts[_random.Next(SampleTexts.Length)]);
                break;
            case < 89:
                LogStep("wait");
                WaitAtMost(Math.Pow(10, _random.NextDouble() * 3.5));
                break;
            default:
                LogStep("back");
                driver.GoBack();
                break;
        }
    }

    void ActAt(string actionName, Vector2 point, Action<Vector2> action)
    {
        LogStep($"{actionName} {point.X:0},{Device.Height - point.Y:0}");
        action(point);
    }

    void LogStep(string step)
    {
        _lastSteps.Enqueue($"{step} ({Screen.CurrentNode})");
        if (_lastSteps.Count > 10)
            _lastSteps.Dequeue();
    }

    Vector2 PickPoint() => new(_random.Next(Device.Width), _random.Next(Device.Height));

    Vector2 PickTarget()
    {
        string node = Screen.CurrentNode;
        for (int seconds = 0; seconds < GetMaxIdleSeconds(node); seconds++)
        {
            if (UiInput.Enabled && Screen.ClickTargets is [_, ..] targets)
                return Driver.GetScreenPoint(_random.Next(3) == 0 ? PickRandom(targets) : PickLeastTapped(targets));
            driver.Wait(1);
            if (_failures.RestoreServerIfDue() || node != Screen.CurrentNode)
            {
                node = Screen.CurrentNode;
                seconds = 0;
            }
        }
        throw new PlayException("There is nothing to tap.", Screen.Describe());
    }

    /// <summary>How long there may be nothing to tap, in seconds. Fights and purchases take longer.</summary>
    static int GetMaxIdleSeconds(string node) =>
        node is "BattleScreenNode" or "WaitToPurchasePopupNode" ? MaxBusySeconds : MaxIdleSeconds;

    /// <summary>
    /// Prefers targets that were tapped less often. Otherwise most taps would hit what is on every screen, and distant
    /// windows would rarely open.
    /// </summary>
    SceneObject PickLeastTapped(SceneObject[] targets)
    {
        string node = Screen.CurrentNode;
        // Targets with the same name, such as the elements of a list, count as one.
        var groups = targets
            .GroupBy(target => (node, target.Transform.Parent?.Object.Name + "/" + target.Name))
            .ToArray();
        int fewestTaps = groups.Min(group => _tapCounts.GetValueOrDefault(group.Key));
        var leastTapped = Array.FindAll(groups, group => _tapCounts.GetValueOrDefault(group.Key) == fewestTaps);

        var chosen = PickRandom(leastTapped);
        _tapCounts[chosen.Key] = fewestTaps + 1;
        return PickRandom(chosen.ToArray());
    }

    T PickRandom<T>(T[] items) => items[_random.Next(items.Length)];

    void CheckState()
    {
        if (_hasMockPlayer)
            driver.Pair.RestartClient().Client.Start();
        _failures.EndFailures();
        if (Screen.CurrentNode == "LogsPopupNode")
            driver.Tap("close"); // The log covers the tutorial's hints, and the back button may be disabled.
        if (IsLockedInTutorial)
            new TutorialPlayer(driver).FollowUntil(() => !IsLockedInTutorial);
        driver.WaitForIdle().ReturnToTown();
        ConsistencyCheck.Check(driver.Pair);
        if (!TutorialLessons.AreAllCompleted(driver.GetService<QuestData>()))
            ContinueTutorial();
        CheckLogs();
    }

    /// <summary>Checks that the tutorial still shows the next step, whatever has happened before.</summary>
    void ContinueTutorial()
    {
        var tutorialPlayer = new TutorialPlayer(driver);
        bool isStepShown = false;
        tutorialPlayer.StepStarting += _ => isStepShown = true;
        tutorialPlayer.FollowUntil(() => isStepShown);
    }
}
