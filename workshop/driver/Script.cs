/*
 * Turns a text of steps into delegates and runs them one after another against a driver. The
 * constructor cuts the text into pieces and sends each through ParseStep, which matches the first
 * word and parses the arguments, so malformed steps throw before the game is touched. What only a
 * running game can tell, such as whether a message has a receiver, is checked when the step itself
 * runs. Recording is the one state that outlives a step: "listen" leaves a delegate in a field,
 * and the next "listen" or the end of Run calls it.
 */
namespace Korvo.Workshop;

using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Quests;
using Korvo.MiniGame;
using Korvo.UI;

/// <summary>
/// A list of steps for the driver, such as "tap Storage; wait 2h; picture storage.png; list". The whole text is checked
/// before the first step runs.
/// </summary>
public sealed partial class Script
{
    /// <summary>
    /// Nothing ties this text to the patterns in ParseStep, so a step that is added, renamed or
    /// given other arguments there must be changed here by hand.
    /// </summary>
    public const string Help = """
          tap WHAT             WHAT is a text, the name of an object or picture, "list/sword", "Sell #2", or a point "640,360"
          touch WHAT           a tap that doesn't wait for animations to end
          drag WHAT to WHAT
          scroll WHAT STEPS    turn the mouse wheel; positive scrolls down
          type TEXT
          key NAME             Enter, Tab, Backspace, ...
          back                 Escape
          home                 go back until the town is on screen
          send MESSAGE         send a UI message
          open NODE            open a node of the navigation graph, as the gallery does
          notices              open a sample window whose buttons raise toasts, warnings, side notes and flying rewards
          battle MISSION       start a mission and wait until heroes can be placed
          result               wait for the buttons of the result screen
          place [HEROES]       before a round: drag the strongest heroes onto the field, at most HEROES
          fight                start the round
          tutorial NAME        run a script of content/tutorials without its quest
          learn [LESSON]       follow the tutorial, with a picture of each step, up to a lesson or through the first hour
          career [TIME [LAST]] play the whole game up to the last boss and the top town hall, and list the milestones and each evening's money;
                               TIME is how long to play each day (default 4h), LAST the mission to stop after
          forge RECIPE         start crafting it by hand
          smith [STAGE]        do the forge work correctly, up to a stage or to the reward
          wait TIME            game time: 0.2s, 10m, 1h30m, 2d
          away TIME            close the game and start it again that much later; whatever it then shows stays open
          size WxH             the window's size
          expect WHAT          fail unless WHAT is on screen
          list                 list what is on screen, what can be tapped and what is wrong with it
          listen FILE          record the sound from here to the end, as .wav
          picture FILE         take a picture, as .png or a smaller .jpg; automatic pictures go to artifacts/pictures
          compare NAME         check that cached scenery looks the same as freshly drawn scenery, with pictures of both
          monkey STEPS [SEED]  act at random while the game restarts, the server stops, the connection breaks and the window is resized
        """;

    readonly TextWriter _output;
    /// <summary>
    /// Each delegate has already captured its parsed arguments and lacks only the driver.
    /// </summary>
    readonly Action<Driver>[] _steps;
    /// <summary>
    /// Saves and closes the current recording; null until a "listen" step has run.
    /// </summary>
    Action _stopListening;

    /// <exception cref="PlayException">A step is invalid.</exception>
    public Script(string text, TextWriter output)
    {
        _output = output;
        // The array is filled at once; a lazy sequence would report a bad step only in the middle
        // of a run. Empty pieces are dropped, so a trailing semicolon or a blank line does no
        // harm. The split comes first, so no argument can contain a semicolon, not even that of
        // "type".
        _steps =
        [
            .. text.Split([';', '\n'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(ParseStep),
        ];
    }

    /// <summary>
    /// An exception in a step skips the remaining steps and reaches the caller.
    /// </summary>
    public void Run(Driver driver)
    {
        try
        {
            foreach (var step in _steps)
                step(driver);
        }
        finally
        {
            // In the finally block, so that the sound up to a failed step is still saved.
            _stopListening?.Invoke();
        }
    }

    Action<Driver> ParseStep(string line)
    {
        // Splits at the first space only: "drag A to B" becomes "drag" and "A to B". Without an
        // argument, rest is null, which is how the patterns below tell "place" from "place 3" and
        // reject "back now".
        string[] words = line.Split(' ', 2, StringSplitOptions.TrimEntries);
        string rest = words.ElementAtOrDefault(1);
        // A failed condition falls through to the last arm, and the parsing methods return null
        // for bad arguments, so both end in the same exception: "place 0" matches no arm because
        // ParseCount gives null. Enum.IsDefined is needed for keys because TryParse also accepts a
        // bare number that belongs to no key.
        Action<Driver> step = (words[0], rest) switch
        {
            ("tap", not null) => d => d.Tap(rest),
            ("touch", not null) => d => d.TapWithoutWaiting(rest),
            ("drag", not null) when rest.Split(" to ") is [var from, var to] => d => d.Drag(from, to),
            ("scroll", not null) => ParseScroll(rest),
            ("type", not null) => d => d.TypeText(rest),
            ("key", not null) when Enum.TryParse(rest, true, out Key key) && Enum.IsDefined(key) => d =>
                d.PressKey(key),
            ("back", null) => d => d.GoBack(),
            ("home", null) => d => d.ReturnToTown(),
            ("send", not null) => d => d.SendUiMessage(RequireKnownMessage(d, rest)),
            ("open", not null) => d => Gallery.OpenNode(d, rest),
            ("battle", not null) => d => d.StartBattle(rest),
            ("result", null) => d => d.WaitForResult(),
            ("notices", null) => d => NotificationSample.OpenSampleWindow(d),
            ("place", null) => d => d.PlaceHeroes(),
            ("place", not null) when ParseCount(rest) is { } most => d => d.PlaceHeroes(most),
            ("fight", null) => d => d.StartRound(),
            ("tutorial", not null) => d => StartTutorial(d, rest),
            ("learn", null) => d => PlayTutorial(d, quests => TutorialLessons.AreAllCompleted(quests)),
            ("learn", not null) => d => PlayTutorial(d, quests => quests.GetQuest(rest) != null),
            ("career", null) => d => new CareerPlayer(d, _output, CareerPlayer.LongEvening).Play(),
            ("career", not null) => ParseCareer(rest),
            ("forge", not null) => d => d.OpenForge(rest),
            ("smith", null) => d => d.DoForgeWork(),
            ("smith", not null) when Enum.TryParse(rest, true, out ScenarioState stage) => d =>
                d.DoForgeWork(until: stage),
            ("wait", not null) when ParseTime(rest) is { } time => d => d.Wait(time),
            ("away", not null) when ParseTime(rest) is { } time => d => d.RestartAfter(time),
            ("size", not null) => ParseResize(rest),
            ("expect", not null) => d => d.ExpectVisible(rest),
            ("list", null) => _ => DescribeScreen(),
            ("listen", not null) => d => RecordAudio(d, Path.GetFullPath(rest)),
            ("picture", not null) => d => d.SaveScreenshot(Path.GetFullPath(rest)),
            ("compare", not null) => d => CompareScenery(d, rest),
            ("monkey", not null) => ParseMonkey(rest),
            _ => null,
        };
        return step ?? throw new PlayException($"\"{line}\" isn't a step. See ./drive --help.");
    }

    // ---- steps with several arguments; null if one of them is invalid ----

    static Action<Driver> ParseScroll(string arguments)
    {
        // The last word is the number of steps and everything before it is the name, which may
        // contain spaces: "hero list -3" gives "hero list" and -3. A single word is rejected.
        if (arguments.Split(' ') is not [_, .., var last] || !int.TryParse(last, out int steps))
            return null;
        string list = arguments[..^last.Length].Trim();
        return d => d.Scroll(list, steps);
    }

    static Action<Driver> ParseResize(string arguments)
    {
        // Needs exactly two parts around a lower-case "x", as in "1280x720".
        if (
            arguments.Split('x') is not [var w, var h]
            || ParseWindowSize(w) is not { } width
            || ParseWindowSize(h) is not { } height
        )
            return null;
        return d => d.Resize(width, height);
    }

    Action<Driver> ParseMonkey(string arguments)
    {
        string[] words = arguments.Split(' ');
        // Drawn once while parsing and kept unless a second word replaces it: "200 7" means 200
        // steps with seed 7.
        int seed = Random.Shared.Next();
        if (words.Length > 2 || ParseCount(words[0]) is not { } steps)
            return null;
        if (words.Length == 2 && !int.TryParse(words[1], out seed))
            return null;
        return d => new Monkey(d, seed, _output).Run(steps);
    }

    Action<Driver> ParseCareer(string arguments)
    {
        string[] words = arguments.Split(' ');
        string last = words.ElementAtOrDefault(1);
        if (words.Length > 2 || ParseTime(words[0]) is not { } evening)
            return null;
        // Looks the mission up now, so that a misspelt name fails at once and not after a long
        // game.
        if (last != null && !BuiltContent.Game.Tables.Battle.Expectations.ContainsKey(last))
            return null;
        return d => new CareerPlayer(d, _output, evening).Play(last);
    }

    // ---- longer steps ----

    void RecordAudio(Driver driver, string file)
    {
        // Finishes an earlier recording first, so that each "listen" step gets its own file.
        _stopListening?.Invoke();
        var recorder = new AudioRecorder(driver.Pair);
        _stopListening = () =>
        {
            recorder.Save(file);
            recorder.Dispose();
            _output.WriteLine($"{recorder.Seconds:0} s of sound, {recorder.Loudness:0.0} decibels: {file}");
        };
    }

    void CompareScenery(Driver driver, string name)
    {
        // The values are fractions, and the percent format multiplies them by 100: 0.00125 is
        // printed as 0.125 %.
        var found = SceneryComparison.Capture(driver, name);
        _output.WriteLine(
            $"{name}: {found.MovingDifference:0.000 %} of the pixels differ in motion, {found.StillDifference:0.000 %} at rest"
        );
    }

    /// <summary>
    /// The name isn't checked here, unlike that of a message to send.
    /// </summary>
    static void StartTutorial(Driver driver, string name) =>
        driver
            .GetService<GameMessenger>()
            .RaiseEvent(
                new TutorialSignal(
                    TutorialSignal.SignalType.Start,
                    tutorialQuestId: "",
                    tutorialQuestUid: "",
                    tutorialVisualScript: name
                )
            );

    /// <summary>
    /// The condition gets the quest data anew at each check. With a lesson, it holds as soon as
    /// GetQuest finds a quest of that name.
    /// </summary>
    static void PlayTutorial(Driver driver, Predicate<QuestData> isFinished) =>
        new TutorialPlayer(driver, "Learn").FollowUntil(() => isFinished(driver.GetService<QuestData>()));

    /// <summary>
    /// The separator carries the label, so each flaw gets its own "Flaw:" line, aligned with the
    /// columns of the description; without flaws, only the description is written.
    /// </summary>
    void DescribeScreen() =>
        _output.WriteLine(
            string.Join("\nFlaw:    ", [Screen.Describe(), .. Screen.FindFlaws(), .. Screen.FindCoveredElements()])
        );

    // ---- arguments ----

    static int? ParseCount(string text) => int.TryParse(text, out int steps) && steps > 0 ? steps : null;

    /// <summary>Throws if no code listens to a message, because then its name is misspelt.</summary>
    static string RequireKnownMessage(Driver driver, string message)
    {
        // A receiver is a subscriber, a portal of the graph, or a connection that leaves the
        // current node. The last depends on where the game is, so this must run just before
        // sending and not while parsing.
        bool isHeard =
            GetSubscriptions(driver.GetService<UIMessenger>()).ContainsKey(new UIMessage(message).MessageName)
            || Screen.Graph.Portals.Exists(portal => portal.Name == message)
            || Screen.Graph.Current.Connections.Exists(connection => connection.EventName == message);
        return isHeard ? message : throw new PlayException($"The message \"{message}\" has no receiver.");
    }

    /// <summary>
    /// Reaches the field by its name at run time. If the field is renamed or its type changes, this
    /// still compiles but throws when called.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_subscriptions")]
    static extern ref Dictionary<string, object> GetSubscriptions(UIMessenger messenger);

    /// <summary>
    /// Both limits are allowed; anything else gives null, which makes the whole step invalid.
    /// </summary>
    static int? ParseWindowSize(string text) =>
        int.TryParse(text, out int side) && side is >= 360 and <= 4096 ? side : null;

    static TimeSpan? ParseTime(string text)
    {
        var time = TimePattern.Match(text);
        if (!time.Success)
            return null;
        // A repeated group keeps each of its matches in Captures, while its Value is only the last
        // one. "1h30m" yields the pairs 1 h and 30 m, so 3600 + 1800 = 5400 seconds. Units may
        // come in any order or repeat, since the parts are just added.
        var parts = time.Groups["number"].Captures.Zip(time.Groups["unit"].Captures);
        return TimeSpan.FromSeconds(parts.Sum(part => ToSeconds(part.First.Value, part.Second.Value)));
    }

    static double ToSeconds(string number, string unit)
    {
        // The default is seconds, as the pattern lets no unit through but d, h, m and s.
        int length = unit switch
        {
            "d" => 86400,
            "h" => 3600,
            "m" => 60,
            _ => 1,
        };
        // The invariant culture reads "0.2" the same on systems that write decimals with a comma.
        return length * double.Parse(number, CultureInfo.InvariantCulture);
    }

    /// <summary>
    /// Each number needs a unit, so "10" is no time, and signs or spaces inside don't match either.
    /// "0s" does match and gives zero.
    /// </summary>
    [GeneratedRegex(@"^((?<number>[0-9]{1,5}(\.[0-9]+)?)(?<unit>[dhms]))+$")]
    private static partial Regex TimePattern { get; }
}
