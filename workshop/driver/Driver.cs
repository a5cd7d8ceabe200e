namespace Korvo.Workshop;

using System.Numerics;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.UI;

/// <summary>
/// A player's hands, for tests and for ./drive. All goes in through the pointer and the keyboard, so whatever lies on
/// top gets the tap; and each action waits until the screen has come to rest.
/// </summary>
public sealed class Driver(ClientServerPair pair)
{
    public const string Town = "TownScreenNode";

    const int FramesToRest = 25;
    const int MaxFramesToButton = 100;
    const int DragFrames = 12;
    const int MaxBackSteps = 12;
    const int MostSteps = 40;
    const int SecondsToSettle = 3;
    const int LongestTroubleInSeconds = 60;

    /// <summary>
    /// Shorter waits pass in ordinary frames, so that whatever moves does it as it would before a player.
    /// </summary>
    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(30);

    public ClientServerPair Pair => pair;

    /// <summary>Where pictures go that are named without a full path.</summary>
    public string Pictures { get; set; } =
        Path.GetFullPath("../artifacts/pictures", ContentBuilder.Program.FindSources());

    /// <summary>Words of the errors that a session brings about on purpose.</summary>
    public List<string> AllowedErrors { get; } = [];

    /// <summary>A service of the client.</summary>
    public T Get<T>() => pair.Get<T>();

    /// <summary>The walk does not fail on logged errors that contain one of these words.</summary>
    public Driver AllowErrors(params string[] words)
    {
        AllowedErrors.AddRange(words);
        return this;
    }

    // ---- hands ----

    /// <param name="what">
    /// A text, the name of an object or of a picture (see <see cref="Screen.Find"/>), with " #2" for the second such; or
    /// "640,360".
    /// </param>
    public Driver Tap(string what) => Tap(GetPointInWindow(what));

    public Driver Tap(SceneObject target) => Tap(GetPoint(target));

    public Driver Tap(Vector2 point) => WaitForButton(point).Touch(point).WaitForIdle();

    /// <summary>Until a button that has only just come there would take a tap.</summary>
    public Driver WaitForButton(Vector2 point)
    {
        for (int frames = 0; frames < MaxFramesToButton && Screen.GetButtonAt(point) is { IsReady: false }; frames++)
            pair.Step();
        return this;
    }

    /// <summary>
    /// A tap after which nothing is waited for: to be quicker than the game, or to look at what it sets in motion.
    /// </summary>
    public Driver Touch(string what) => Touch(GetPointInWindow(what));

    static Vector2 GetPointInWindow(string what)
    {
        var point = GetPoint(what);
        return Screen.Window.Grow(1).Contains(point)
            ? point
            : throw new PlayException($"\"{what}\" is outside the window.");
    }

    public Driver Touch(Vector2 point)
    {
        Device.MovePointer(point);
        Device.PressPointer();
        pair.Step();
        Device.ReleasePointer();
        pair.Step();
        return this;
    }

    public Driver Drag(string from, string to) => Drag(GetPoint(from), GetPoint(to));

    public Driver Drag(Vector2 from, Vector2 to)
    {
        Device.MovePointer(from);
        Device.PressPointer();
        for (int i = 0; i <= DragFrames; i++)
        {
            Device.MovePointer(Vector2.Lerp(from, to, (float)i / DragFrames));
            pair.Step();
        }
        pair.Step(DragFrames); // The hand stands still before it lets go; else it would be a fling.
        Device.ReleasePointer();
        return WaitForIdle();
    }

    /// <summary>Turns the wheel over something; steps above zero go down the list.</summary>
    public Driver Scroll(string over, float steps) => Scroll(GetPoint(over), steps);

    public Driver Scroll(Vector2 over, float steps)
    {
        Device.MovePointer(over);
        Device.Scroll(new(0, -steps));
        return WaitForIdle();
    }

    /// <summary>Taps the part of this name where such a thing of the game is shown.</summary>
    /// <param name="list">Where to look for it, from the beginning on; without one it must be in sight.</param>
    public Driver TapPartOf(Predicate<object> isMatch, string part, string list = null)
    {
        for (int step = 0; ; step++)
        {
            if (Screen.FindPartsOf(isMatch, part) is [var found, ..] && Screen.FindClickPoint(found) is { } point)
                return Tap(point);
            if (list == null || step > MostSteps)
                throw new PlayException($"The \"{part}\" that is to be tapped is not in sight.", Screen.Describe());
            Scroll(list, step == 0 ? -MostSteps : 1);
        }
    }

    public Driver Type(string text)
    {
        Device.Type(text);
        return WaitForIdle();
    }

    public Driver Press(Key key)
    {
        Device.PressKey(key);
        Device.ReleaseKey(key);
        return WaitForIdle();
    }

    public Driver Back() => Press(Key.Escape);

    /// <summary>The right button shows the testers' tools, and hides them.</summary>
    public Driver ToggleTesterTools()
    {
        Device.PressPointer(PointerButton.Right);
        Device.ReleasePointer(PointerButton.Right);
        return WaitForIdle();
    }

    /// <summary>The side menu or the list of materials is open.</summary>
    static bool IsTownCovered =>
        SceneObject.FindAll<SideMenuView>() is [{ IsMenuOpen: true }]
        || SceneObject.FindAll<ResourcesListWidget>().Any(list => list.IsOpen);

    /// <summary>Goes Back until the town is seen with nothing over it.</summary>
    public Driver ReturnToTown()
    {
        var passed = new List<string>();
        int rewards = 0;
        for (int tries = 0; Screen.CurrentNode != Town || DialogWindow.IsAnyShowed || IsTownCovered; tries++)
        {
            // One that is taken is a step on the way, however many there are.
            int left = Get<RewardModel>().Waiting.Count;
            if (left < rewards)
                tries = 0;
            rewards = left;
            passed.Add(Screen.CurrentNode);
            if (tries == MaxBackSteps)
                throw new PlayException($"Back does not lead home: {string.Join(", ", passed)}.", Screen.Describe());
            if (tries >= MaxBackSteps / 2)
                Wait(3); // A show may have to end first.
            if (Screen.CurrentNode == null)
                Wait(1); // Another place is being loaded.
            else if (Screen.CurrentNode == BattleActions.GiveUpPopup)
                this.GiveUp().Wait(1);
            else if (!DialogWindow.IsAnyShowed && Gallery.ExitRoutes.TryGetValue(Screen.CurrentNode, out var leave))
                leave(this);
            else
                Back();
        }
        pair.WaitForTownIntro();
        return this;
    }

    /// <summary>Sends a message of the interface: the way into a window to which no button leads yet.</summary>
    public Driver SendMessage(string message)
    {
        Get<UIMessenger>().RaiseEvent(new UIMessage(message));
        return WaitForIdle();
    }

    /// <summary>Changes something on the server, by a turn of this player's, and lets the game take it in.</summary>
    public Driver RunTurn(Action<Turn> change)
    {
        pair.RunTurn(change);
        return WaitForIdle();
    }

    // ---- time ----

    public Driver Wait(TimeSpan time)
    {
        if (time > ShortWait)
            WaitForIdle().Pair.Wait(time).Step(FramesToRest); // A window on its way would not survive a frame of a minute.
        else
            pair.Step((int)Math.Ceiling(time / ClientServerPair.FrameTime));
        return this;
    }

    public Driver Wait(double seconds) => Wait(TimeSpan.FromSeconds(seconds));

    /// <summary>
    /// Closes the game, and the server that came with it, and starts both again so much later. Messages that come then
    /// are left to whoever plays.
    /// </summary>
    public Driver RestartAfter(TimeSpan time)
    {
        pair.Restart().StepServer(TimeSpan.Zero); // The server hears that he has gone.
        pair.Server.Time.Advance(time);
        pair.Server.Restart();
        pair.Client.Start();
        pair.WaitForStart(() => DialogWindow.IsAnyShowed).WaitForTownIntro();
        return WaitForIdle();
    }

    /// <summary>Turns frames until the screens have not been changing for half a second.</summary>
    public Driver WaitForIdle()
    {
        int calm = 0;
        pair.WaitUntil(
            () =>
            {
                calm = Screen.Graph is { IsChanging: true } ? 0 : calm + 1;
                return calm > FramesToRest;
            },
            "the end of the change of screens"
        );
        return this;
    }

    /// <summary>
    /// After a trouble: answers what the game says and asks, until the player can see and do something again.
    /// </summary>
    public Driver Recover()
    {
        for (int second = 0, calm = 0; calm < SecondsToSettle; second++)
        {
            if (second == LongestTroubleInSeconds)
                throw new PlayException("The game does not come back.", Screen.Describe());
            Newcomer.Answer();
            if (DialogWindow.IsAnyShowed)
                Back();
            Wait(1);
            calm =
                Screen.Graph is { IsChanging: false, Current: KorvoUIScreenNode } && !DialogWindow.IsAnyShowed
                    ? calm + 1
                    : 0;
        }
        return this;
    }

    // ---- eyes ----

    public Driver Resize(int width, int height)
    {
        pair.ScreenCapture.Resize(width, height);
        return WaitForIdle();
    }

    /// <summary>Saves a picture of what the player sees.</summary>
    public Driver SavePicture(string file)
    {
        pair.ScreenCapture.SavePicture(
            Path.Combine(Pictures, Path.HasExtension(file) ? file : file + ".png"),
            () => pair.Step()
        );
        return this;
    }

    /// <summary>Has every frame drawn while something is played, so that it can be measured.</summary>
    public void DrawWhile(Action play) => pair.ScreenCapture.DrawWhile(play);

    /// <summary>Saves a picture, and makes sure that the player can read all of it.</summary>
    public Driver CheckScreen(string name)
    {
        SavePicture(name);
        return Screen.FindFlaws().ToArray() is [_, ..] flaws
            ? throw new PlayException($"{name}: {string.Join("; ", flaws)}.")
            : this;
    }

    /// <summary>Fails unless this is on the screen.</summary>
    public Driver ExpectVisible(string what)
    {
        GetPoint(what);
        return this;
    }

    /// <summary>
    /// Where a tap has to go, in pixels from the lower left corner. People write points as in a picture, from the upper
    /// left.
    /// </summary>
    public static Vector2 GetPoint(string what)
    {
        if (
            what.Split(',') is [var left, var top]
            && int.TryParse(left, out int x)
            && int.TryParse(top, out int y)
            && !Screen.Texts.Contains(what)
        )
            return new(x, Device.Height - y);
        var found = Find(what) ?? (SceneObject.Find(what) is { Rect: null } inWorld ? inWorld : null);
        return found
            ? GetPoint(found)
            : throw new PlayException($"Nothing called \"{what}\" is to be seen.", Screen.Describe());
    }

    /// <summary>Fails unless these words are written somewhere, whatever stands before and after them.</summary>
    public Driver ExpectText(string part) =>
        Screen.Texts.Any(text => text.Contains(part))
            ? this
            : throw new PlayException($"\"{part}\" is written nowhere.", Screen.Describe());

    /// <summary>How much the player has of a currency or a material.</summary>
    public long GetAmount(string currency) => Get<PlayerCurrencies>().GetCurrencyItem(currency)?.ItemCount ?? 0;

    public static bool IsVisible(string what) => Find(what) != null;

    static SceneObject Find(string what)
    {
        var (name, number) =
            what.Split(" #") is [var first, var second] && int.TryParse(second, out int n) ? (first, n) : (what, 1);
        return Screen.Find(name).ElementAtOrDefault(number - 1);
    }

    public static Vector2 GetPoint(SceneObject o) =>
        o.Rect == null
            ? Camera.Main.WorldToScreen(o.Transform.Position).AsVector2()
            : Screen.FindClickPoint(o) ?? Screen.GetVisibleRect(o).Center;
}
