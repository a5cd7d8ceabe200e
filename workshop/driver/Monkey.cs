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
/// Taps, drags, types, waits and goes Back at random, often quicker than the screens change. Nothing may fail, nothing
/// may block him, Back must always lead home, and there client and server must agree.
/// </summary>
/// <param name="battleEvery">
/// By chance alone he would never get as far as an arena, so every so many of his outings begin in one.
/// </param>
public sealed class Monkey(Driver driver, int seed, TextWriter output, int battleEvery = 5)
{
    const int StepsBetweenChecks = 50;
    const int StepsBetweenMishaps = 60;
    const int MostLinesKept = 30;
    const int SecondsOfPatience = 15;
    const int SecondsOfFight = 180;

    /// <summary>What the client logs when the game begins.</summary>
    const string Begins = "InitStarted|";

    /// <summary>What the client logs when it is filled without a server.</summary>
    const string MeetsNewPlayer = $"|{nameof(UpLocalMockTask)};";

    /// <summary>What the client may log as an error.</summary>
    static readonly string[] Expected =
    [
        // He often asks for what he cannot have. A rule that fails instead of refusing stands in the server's log.
        "UI ERROR |error_",
        "BATTLE ERROR |error_",
        "REMOTE ERROR |error_",
        "UI ERROR |Friends duel ",
        "The new name was refused",
        // He has no browser for the page on which he should pay, and after a while the shop says so.
        "PAYMENT ERROR |Error on product purchase PageNotOpened",
        // His long waits pass in one frame, after which a battle skips ahead and says so.
        "BATTLE ERROR MissedBattleStep",
        // So an invitation may end in the very frame in which it comes, a duel before he is ready for it,
        // and the battle in which the program ended while he is on his way back to it.
        "The duel data could not be retrieved",
        "Error in battle ready: error_battle_over",
        "Server invite response is wrong type",
        // He leaves a clan in whose chat he is.
        "CHAT_CHANNELS: Active channel deleted",
        // Servers and connections go.
        "onnect",
        "Technical work update error",
        "Can't download",
    ];

    /// <summary>
    /// The same once he may have had everything loaded anew: then the settings look for their language's texts, which
    /// are gone.
    /// </summary>
    static readonly string[] ExpectedAfterReset = [.. Expected, "Locale json is empty"];

    static readonly string[] Words = ["a", "Korvo", "12", "-1", "99999999999", " ", "<b>bold</b>", "Кузнец", "대장간"];

    readonly Random _random = new(seed);
    readonly Queue<string> _last = [];
    readonly HashSet<string> _reached = [];
    readonly Dictionary<(string Node, string Name), int> _taps = [];
    readonly RandomFailures _mishaps = new(driver, new(seed));
    readonly RandomEvents _fortunes = new(driver, new(seed));
    readonly RandomRoutes _outings = new(driver, new(seed));
    readonly SeenWindows _sightings = new();

    /// <summary>
    /// Testers can look at a new player, whom no server knows. The real one's missions then stay closed until the game
    /// begins anew.
    /// </summary>
    bool _hasMetNewPlayer;

    /// <summary>The nodes of the navigation graph in which he has been.</summary>
    public IReadOnlySet<string> VisitedNodes => _reached;

    /// <summary>
    /// Ordinary frames alone while the game starts, and while a friend may accept a duel. In a battle one long frame at
    /// most: its result opens by itself, and no window waits for its content through several.
    /// </summary>
    double LongestWait
    {
        get
        {
            bool isStarting = Screen.Graph is not { Current: KorvoUIScreenNode { Name: not "BattleLoadingNode" } };
            if (isStarting || driver.Get<FriendsDuelController>().GetLastDuelData() != null)
                return 30;
            return SceneObject.FindAll<DummyPool>() is [] ? double.MaxValue : 50;
        }
    }

    TutorialType Stage => driver.Get<PlayerAccountInfo>().TutorialStep.Value;

    /// <summary>
    /// A lesson of the first hour lets nobody go before he has done what it shows: its battles have no way out and begin
    /// anew until they are won, and Back is dead.
    /// </summary>
    bool IsLockedInLesson =>
        driver.Get<BackButton>().Mode == BackButton.InputMode.None
        || Stage < TutorialType.Soft
            && (
                Screen.CurrentNode is null or "TutorialCityScreenNode"
                || driver.Get<QuestData>().AllQuests.Exists(quest => quest.Target is BattleQuest)
                || Screen.CurrentNode.StartsWith("Dialog")
                || Scenes.Find("Scene_Battle") != null
            );

    public void Play(int steps)
    {
        output.WriteLine($"The monkey takes {steps} steps with the seed {seed}.");
        int step = 1;
        void See() => _sightings.Record($"{seed}, step {step}");
        driver.Pair.FrameCompleted += See;
        try
        {
            for (; step <= steps; step++)
            {
                _mishaps.RestoreServerIfDue();
                if (step % StepsBetweenChecks == 1 && Stage == TutorialType.Finished && !IsLockedInLesson)
                    StartOuting(step / StepsBetweenChecks);
                if (_random.Next(StepsBetweenMishaps) == 0)
                    LogStep(_mishaps.StartRandom());
                else if (!TryTutorialStep() && !TryBattleMove() && !TryLabyrinthMove())
                    DoRandomAction();
                _reached.Add(Screen.CurrentNode);
                CheckLogs();
                if (step % StepsBetweenChecks == 0 || step == steps)
                    CheckState();
            }
        }
        catch (Exception e) when (e is PlayException or TimeoutException)
        {
            string picture = $"Monkey {seed} {step}";
            if (driver.Pair.Faults.Count == 0)
                driver.SavePicture(picture); // Else no frame can be turned any more.
            throw new PlayException(
                $"Step {step} of the monkey with the seed {seed}: {e.Message}",
                $"His last steps: {string.Join("; ", _last)}\nThe same again: monkey {step} {seed}; there is a picture \"{picture}\".\n"
                    + $"The client's last words:\n{string.Join('\n', driver.Pair.Log.TakeLast(MostLinesKept))}"
            );
        }
        finally
        {
            driver.Pair.FrameCompleted -= See;
        }
        output.WriteLine(
            _sightings.Missing is [_, ..] missing
                ? $"No monkey has ever seen {string.Join(", ", missing)}."
                : "Monkeys have seen every window."
        );
    }

    /// <summary>
    /// No longer than the place bears in which he comes to rest: some screens, like the login's, go on by themselves.
    /// </summary>
    public void Wait(double seconds)
    {
        driver.WaitForIdle();
        driver.Wait(Math.Min(seconds, LongestWait));
    }

    /// <summary>After each step, so that what has failed is told with the step that did it.</summary>
    void CheckLogs()
    {
        string[] expected = _reached.Contains("ResetAllContentPopupNode") ? ExpectedAfterReset : Expected;
        PlaySession.CheckLogs(driver.Pair, expected);
        foreach (string line in driver.Pair.Log)
            _hasMetNewPlayer = line.Contains(MeetsNewPlayer) || _hasMetNewPlayer && !line.Contains(Begins);
        driver.Pair.Log.RemoveAll(line => expected.Any(line.Contains));
        driver.Pair.Log.RemoveRange(0, Math.Max(0, driver.Pair.Log.Count - MostLinesKept));
    }

    /// <summary>
    /// From the town: into a battle, or after some good or bad fortune on a way of which he has heard.
    /// </summary>
    void StartOuting(int outing)
    {
        if (outing % battleEvery == battleEvery - 1)
        {
            StartBattle();
            return;
        }
        if (_random.Next(2) == 0)
            LogStep(_fortunes.ApplyRandom());
        if (_random.Next(2) > 0)
            return;
        var (name, go) = _outings.PickRandom();
        LogStep(name);
        driver.WaitForIdle().ReturnToTown();
        try
        {
            if (Driver.IsVisible("Battle"))
                go(); // He knows the ways by their English names.
        }
        // Somebody has spoken to him or called him away. If he is stuck, he will not come home either.
        catch (PlayException e)
        {
            LogStep("is interrupted: " + e.Message.Split('\n')[0]);
        }
    }

    /// <summary>Into any mission that is open, with its price in his pocket.</summary>
    void StartBattle()
    {
        var open = BuiltContent
            .Game.Rules.Enemies.Keys.Select(driver.Get<CampaignStorage>().FindMissionByName)
            .Where(mission => mission is { IsCanStartMission: true })
            .ToArray();
        string id = PickRandom(open).ID;
        LogStep($"battle {id}");
        driver.Pair.RunTurn(turn => turn.GrantBeyondLimits(turn.Content.FindMission(id).Price));
        driver.WaitForIdle().ReturnToTown().SendMessage("TryStartMission@" + id);
        if (Screen.CurrentNode == "PlayerNotReadyPopupNode")
            driver.Tap("prepare_battle.continue".Translate());
    }

    /// <summary>By chance alone he would not learn much either: half of the time he does what he is shown.</summary>
    bool TryTutorialStep()
    {
        bool isAtForge = Screen.CurrentNode == ForgeActions.ForgeNode;
        bool isTaught = TutorialPlayer.HighlightedPoint != null || Stage != TutorialType.Finished && isAtForge;
        if (!isTaught || _random.Next(2) > 0)
            return false;
        LogStep("as shown");
        try
        {
            return new TutorialPlayer(driver).DoNextStep();
        }
        catch (PlayException) when (isAtForge && !ForgeActions.IsOpen) // the mini-game begins anew
        {
            return true;
        }
    }

    /// <summary>
    /// In an arena, half of what he does is what players do there; else he would hardly see a round to its end.
    /// </summary>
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
        else if (_random.Next(3) == 0 && Screen.Find("Fight!").FirstOrDefault() is { } fight)
            DoAt("tap", Driver.GetPoint(fight), point => driver.Tap(point));
        else
            PlaceHero();
        return true;
    }

    /// <summary>Drags one of the heroes to any cell of his side, rather one who stands on the field already.</summary>
    void PlaceHero()
    {
        var heroes = PlacementActions
            .Ghosts.Ghosts.Where(ghost => PlacementActions.Ghosts.GetGhostCard(ghost.UnitId))
            .ToArray();
        if (heroes is [])
            return;
        var placed = Array.FindAll(heroes, hero => hero.IsGhostOnField);
        var among = placed is [] || _random.Next(2) == 0 ? heroes : placed;
        var size = PlacementActions.Field.GridSize;
        var cells = WorldGrid.AllCells(size).Where(cell => cell.X < size.X / 3).ToArray();
        var hero = among[_random.Next(among.Length)];
        var goal = cells[_random.Next(cells.Length)];
        LogStep($"place {hero.UnitId} {goal.X},{goal.Y}");
        driver.PlaceHero(hero, goal);
    }

    /// <summary>The same in a labyrinth, whose cells are no buttons.</summary>
    bool TryLabyrinthMove()
    {
        if (Screen.CurrentNode != "LabyrinthScreenNode" || Screen.Graph.IsChanging || _random.Next(2) == 0)
            return false;
        // A new run's dungeon is still being built.
        if (driver.ReachableCells.FindAll(cell => cell.LabyrinthCellBehaviour) is not [_, ..] ahead)
            return false;
        var cell = PickRandom(ahead.ToArray());
        LogStep($"cell {cell.Id}");
        driver.TapCell(cell);
        if (Screen.Find("Go there").Concat(Screen.Find("Fight")).FirstOrDefault() is { } go)
            driver.Tap(go);
        return true;
    }

    void DoRandomAction()
    {
        switch (_random.Next(100))
        {
            case < 50:
                DoAt("tap", PickTarget(), point => driver.Tap(point));
                break;
            case < 65:
                DoAt("touch", PickTarget(), point => driver.Touch(point).Pair.Step(_random.Next(8)));
                break;
            case < 70:
                DoAt("tap", PickPoint(), point => driver.Tap(point));
                break;
            case < 78:
                DoAt(
                    "drag",
                    _random.Next(2) == 0 ? PickTarget() : PickPoint(),
                    point => driver.Drag(point, PickPoint() * 1.2f - new Vector2(100))
                );
                break;
            case < 82:
                DoAt("scroll", PickPoint(), point => driver.Scroll(point, _random.Next(-20, 21)));
                break;
            case < 86:
                LogStep("type");
                driver.Type(Words[_random.Next(Words.Length)]);
                break;
            case < 89:
                LogStep("wait");
                Wait(Math.Pow(10, _random.NextDouble() * 3.5));
                break;
            default:
                LogStep("back");
                driver.Back();
                break;
        }
    }

    void DoAt(string verb, Vector2 point, Action<Vector2> act)
    {
        LogStep($"{verb} {point.X:0},{Device.Height - point.Y:0}");
        act(point);
    }

    void LogStep(string step)
    {
        _last.Enqueue($"{step} ({Screen.CurrentNode})");
        if (_last.Count > 10)
            _last.Dequeue();
    }

    Vector2 PickPoint() => new(_random.Next(Device.Width), _random.Next(Device.Height));

    Vector2 PickTarget()
    {
        string node = Screen.CurrentNode;
        for (int seconds = 0; seconds < GetPatience(node); seconds++)
        {
            if (UiInput.Enabled && Screen.ClickTargets is [_, ..] targets)
                return Driver.GetPoint(_random.Next(3) == 0 ? PickRandom(targets) : PickLeastTapped(targets));
            driver.Wait(1);
            if (_mishaps.RestoreServerIfDue() || node != Screen.CurrentNode)
            {
                node = Screen.CurrentNode;
                seconds = 0;
            }
        }
        throw new PlayException("Nothing can be tapped any more.", Screen.Describe());
    }

    /// <summary>
    /// For how many seconds nothing need be there to tap. A fight without a way out has nothing for long, nor has the
    /// merchant who is counting.
    /// </summary>
    static int GetPatience(string node) =>
        node is "BattleScreenNode" or "WaitToPurchasePopupNode" ? SecondsOfFight : SecondsOfPatience;

    /// <summary>
    /// He is curious: by chance alone he would tap what is everywhere, and hardly see the end of a long way.
    /// </summary>
    SceneObject PickLeastTapped(SceneObject[] targets)
    {
        string node = Screen.CurrentNode;
        var alike = targets
            .GroupBy(target => (node, target.Transform.Parent?.Object.Name + "/" + target.Name))
            .ToArray();
        int fewest = alike.Min(group => _taps.GetValueOrDefault(group.Key));
        var chosen = PickRandom(Array.FindAll(alike, group => _taps.GetValueOrDefault(group.Key) == fewest));
        _taps[chosen.Key] = fewest + 1;
        return PickRandom(chosen.ToArray());
    }

    T PickRandom<T>(T[] among) => among[_random.Next(among.Length)];

    void CheckState()
    {
        if (_hasMetNewPlayer)
            driver.Pair.Restart().Client.Start();
        _mishaps.Recover();
        if (Screen.CurrentNode == "LogsPopupNode")
            driver.Tap("close"); // It lies over what the tutorial shows, and Back may be dead.
        if (IsLockedInLesson)
            new TutorialPlayer(driver).FollowUntil(() => !IsLockedInLesson);
        driver.WaitForIdle().ReturnToTown();
        ConsistencyCheck.Check(driver.Pair);
        if (!TutorialLessons.AreCompleted(driver.Get<QuestData>()))
            ContinueTutorial();
        CheckLogs();
    }

    /// <summary>Whatever he has done, somebody shows him what comes next.</summary>
    void ContinueTutorial()
    {
        var apprentice = new TutorialPlayer(driver);
        var isShown = false;
        apprentice.StepStarting += _ => isShown = true;
        apprentice.FollowUntil(() => isShown);
    }
}
