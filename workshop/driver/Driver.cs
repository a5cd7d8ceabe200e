namespace Korvo.Workshop;

using System.Numerics;
using Korvo.DevTools;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.UI;

/// <summary>
/// Plays the game for tests and for ./drive, only by pointer and keyboard. A tap therefore hits whatever is on top.
/// Each action waits until the screens no longer change.
/// </summary>
public sealed class Driver(ClientServerPair pair)
{
    public const string TownNode = "TownScreenNode";

    const int IdleFrames = 25;
    const int MaxFramesToButton = 100;
    const int DragFrames = 12;
    const int MaxBackSteps = 12;
    const int MaxScrollSteps = 40;
    const int RecoverySeconds = 3;
    const int MaxRecoverySeconds = 60;

    /// <summary>The longest wait that runs in normal frames, so that everything moves as for a player.</summary>
    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(30);

    public ClientServerPair Pair => pair;

    /// <summary>The folder for screenshots that are not named by a full path.</summary>
    public string PictureFolder { get; set; } =
        Path.GetFullPath("../artifacts/pictures", ContentBuilder.Program.FindContentFolder());

    /// <summary>The texts that were passed to <see cref="AllowErrors"/>.</summary>
    public List<string> AllowedErrors { get; } = [];

    /// <summary>A service of the client.</summary>
    public T GetService<T>() => pair.GetService<T>();

    /// <summary>Lets the session succeed in spite of logged errors that contain one of these texts.</summary>
    public Driver AllowErrors(params string[] words)
    {
        AllowedErrors.AddRange(words);
        return this;
    }

    // ---- pointer and keyboard ----

    /// <param name="target">
    /// A text, the name of an object or of a picture (see <see cref="Screen.FindObjects"/>), or a point such as
    /// "640,360". " #2" at the end selects the second match.
    /// </param>
    public Driver Tap(string target) => Tap(GetVisiblePoint(target));

    public Driver Tap(SceneObject target) => Tap(GetScreenPoint(target));

    public Driver Tap(Vector2 point) => WaitForButtonAt(point).TapWithoutWaiting(point).WaitForIdle();

    /// <summary>Waits until a button that has just appeared accepts taps.</summary>
    public Driver WaitForButtonAt(Vector2 point)
    {
        for (
            int frames = 0;
            frames < MaxFramesToButton && Screen.GetButtonAt(point) is { AcceptsTaps: false };
            frames++
        )
            pair.Step();
        return this;
    }

    /// <summary>Taps and returns at once, to be faster than the game, or to watch the animation that follows.</summary>
    public Driver TapWithoutWaiting(string target) => TapWithoutWaiting(GetVisiblePoint(target));

    static Vector2 GetVisiblePoint(string target)
    {
        var point = GetScreenPoint(target);
        return Screen.Window.Grow(1).Contains(point)
            ? point
            : throw new PlayException($"\"{target}\" is outside the window.");
    }

    public Driver TapWithoutWaiting(Vector2 point)
    {
        PlayerInput.MovePointer(point);
        PlayerInput.PressPointer();
        pair.Step();
        PlayerInput.ReleasePointer();
        pair.Step();
        return this;
    }

    public Driver Drag(string start, string end) => Drag(GetScreenPoint(start), GetScreenPoint(end));

    public Driver Drag(Vector2 start, Vector2 end)
    {
        PlayerInput.MovePointer(start);
        PlayerInput.PressPointer();
        for (int i = 0; i <= DragFrames; i++)
        {
            PlayerInput.MovePointer(Vector2.Lerp(start, end, (float)i / DragFrames));
            pair.Step();
        }
        pair.Step(DragFrames); // Without a pause before the release, this would be a flick.
        PlayerInput.ReleasePointer();
        return WaitForIdle();
    }

    /// <summary>Turns the mouse wheel over the target. Positive steps scroll down.</summary>
    public Driver Scroll(string target, float steps) => Scroll(GetScreenPoint(target), steps);

    /// <inheritdoc cref="Scroll(string, float)"/>
    public Driver Scroll(Vector2 target, float steps)
    {
        PlayerInput.MovePointer(target);
        PlayerInput.Scroll(new(0, -steps));
        return WaitForIdle();
    }

    /// <summary>Taps the element with this name that belongs to a certain model, such as a hero or a recipe.</summary>
    /// <param name="list">
    /// The list to search from its beginning. Without one, the element must be visible already.
    /// </param>
    public Driver TapElementOf(Predicate<object> isModel, string name, string list = null)
    {
        for (int step = 0; ; step++)
        {
            if (Screen.FindElementsOf(isModel, name) is [var found, ..] && Screen.FindClickPoint(found) is { } point)
                return Tap(point);
            if (list == null || step > MaxScrollSteps)
                throw new PlayException($"There is no matching \"{name}\" on the screen.", Screen.Describe());
            // Starts at the beginning of the list, and then scrolls down step by step.
            Scroll(list, steps: step == 0 ? -MaxScrollSteps : 1);
        }
    }

    public Driver TypeText(string text)
    {
        PlayerInput.TypeText(text);
        return WaitForIdle();
    }

    public Driver PressKey(Key key)
    {
        PlayerInput.PressKey(key);
        PlayerInput.ReleaseKey(key); // The next frame receives both events, so the press is not lost.
        return WaitForIdle();
    }

    public Driver GoBack() => PressKey(Key.Escape);

    /// <summary>Shows or hides the menu for testers, which the right mouse button opens.</summary>
    public Driver ToggleTesterMenu()
    {
        PlayerInput.PressPointer(PointerButton.Right);
        PlayerInput.ReleasePointer(PointerButton.Right);
        return WaitForIdle();
    }

    /// <summary>Whether the side menu or the list of materials is open.</summary>
    static bool IsTownMenuOpen =>
        SceneObject.FindActiveComponents<SideMenuView>() is [{ IsMenuOpen: true }]
        || SceneObject.FindActiveComponents<ResourcesListWidget>().Any(list => list.IsOpen);

    /// <summary>Goes back until only the town is visible.</summary>
    public Driver ReturnToTown()
    {
        var passedNodes = new List<string>();
        int tries = 0;
        int rewardCount = 0;
        while (Screen.CurrentNode != TownNode || DialogWindow.IsAnyShowed || IsTownMenuOpen)
        {
            int previousRewardCount = rewardCount;
            rewardCount = GetService<RewardModel>().Waiting.Count;
            bool wasRewardClosed = rewardCount < previousRewardCount;
            if (wasRewardClosed)
                tries = 0; // There can be more rewards than tries.

            passedNodes.Add(Screen.CurrentNode);
            if (tries == MaxBackSteps)
                throw new PlayException(
                    $"Going back does not lead to the town: {string.Join(", ", passedNodes)}.",
                    Screen.Describe()
                );
            if (tries >= MaxBackSteps / 2)
                Wait(3); // An animation may have to end first.
            tries++;

            if (Screen.CurrentNode == null)
                Wait(1); // Another scene is loading.
            else if (Screen.CurrentNode == BattleActions.GiveUpPopup)
                this.GiveUp().Wait(1);
            else if (!DialogWindow.IsAnyShowed && Gallery.ExitRoutes.TryGetValue(Screen.CurrentNode, out var leave))
                leave(this);
            else
                GoBack();
        }
        pair.WaitForTownIntroEnd();
        return this;
    }

    /// <summary>Sends a message of the interface, for example to open a window that has no button yet.</summary>
    public Driver SendUiMessage(string message)
    {
        GetService<UIMessenger>().RaiseEvent(new UIMessage(message));
        return WaitForIdle();
    }

    /// <summary>Changes something on the server for this player, and lets the client receive it.</summary>
    public Driver RunTurn(Action<Turn> action)
    {
        pair.RunTurn(action);
        return WaitForIdle();
    }

    // ---- time ----

    public Driver Wait(TimeSpan time)
    {
        if (time <= ShortWait)
        {
            pair.Step((int)Math.Ceiling(time / ClientServerPair.FrameTime));
            return this;
        }

        WaitForIdle(); // The time then passes in long frames, in which an opening window would fail.
        pair.Wait(time).Step(IdleFrames);
        return this;
    }

    public Driver Wait(double seconds) => Wait(TimeSpan.FromSeconds(seconds));

    /// <summary>
    /// Closes the game and its server, and starts both again after a pause. Message boxes that then appear stay open.
    /// </summary>
    public Driver RestartAfter(TimeSpan pause)
    {
        pair.RestartClient(); // Ends the old client. The new one starts after the pause.
        pair.StepServer(TimeSpan.Zero); // Lets the server notice the disconnect.
        pair.Server.Time.Advance(pause);
        pair.Server.Restart();

        pair.Client.Start();
        pair.WaitForStart(shouldStop: () => DialogWindow.IsAnyShowed).WaitForTownIntroEnd();
        return WaitForIdle();
    }

    /// <summary>Runs frames until the screens have not changed for half a second.</summary>
    public Driver WaitForIdle()
    {
        int calm = 0;
        pair.WaitUntil(
            () =>
            {
                calm = Screen.Graph is { IsTransitioning: true } ? 0 : calm + 1;
                return calm > IdleFrames;
            },
            "the end of the screen transition"
        );
        return this;
    }

    /// <summary>
    /// Waits after a failure until the player can act again, and confirms all message boxes meanwhile.
    /// </summary>
    public Driver WaitForRecovery()
    {
        int calmSeconds = 0;
        for (int second = 0; calmSeconds < RecoverySeconds; second++)
        {
            if (second == MaxRecoverySeconds)
                throw new PlayException("The game did not recover.", Screen.Describe());

            NewGuestAutomation.ConfirmWindows();
            if (DialogWindow.IsAnyShowed)
                GoBack();
            Wait(1);

            bool isScreenOpen = Screen.Graph is { IsTransitioning: false, Current: KorvoUIScreenNode };
            calmSeconds = isScreenOpen && !DialogWindow.IsAnyShowed ? calmSeconds + 1 : 0;
        }
        return this;
    }

    // ---- screen ----

    public Driver Resize(int width, int height)
    {
        pair.ScreenCapture.Resize(width, height);
        return WaitForIdle();
    }

    /// <summary>Saves what the player sees, as a PNG file unless the name has another extension.</summary>
    public Driver SaveScreenshot(string file)
    {
        string path = Path.Combine(PictureFolder, Path.HasExtension(file) ? file : file + ".png");
        pair.ScreenCapture.SaveScreenshot(path, runFrame: () => pair.Step());
        return this;
    }

    /// <summary>Runs an action and draws every frame, for measurements. Usually only screenshots are drawn.</summary>
    public void RunWithDrawing(Action action) => pair.ScreenCapture.RunWithDrawing(action);

    /// <summary>Saves a screenshot, and fails if the screen has flaws such as texts that are cut off.</summary>
    public Driver CheckScreen(string screenshotName)
    {
        SaveScreenshot(screenshotName);
        var flaws = Screen.FindFlaws().ToArray();
        if (flaws.Length > 0)
            throw new PlayException($"{screenshotName}: {string.Join("; ", flaws)}.");
        return this;
    }

    public Driver ExpectVisible(string target)
    {
        GetScreenPoint(target);
        return this;
    }

    /// <summary>
    /// The point where a tap reaches the target, in pixels from the lower left corner. A written point such as
    /// "640,360" is measured from the upper left corner, as in a picture.
    /// </summary>
    public static Vector2 GetScreenPoint(string target)
    {
        if (
            target.Split(',') is [var left, var top]
            && int.TryParse(left, out int x)
            && int.TryParse(top, out int y)
            && !Screen.Texts.Contains(target)
        )
            return new(x, Device.Height - y);

        var found = FindObject(target);
        if (found == null)
        {
            // Objects of the 3D world have no Rect. Those with one belong to the interface, and are not visible.
            var candidate = SceneObject.Find(target);
            found = candidate is { Rect: null } ? candidate : null;
        }
        return found
            ? GetScreenPoint(found)
            : throw new PlayException($"\"{target}\" is not on the screen.", Screen.Describe());
    }

    /// <summary>Fails unless a text on the screen contains this part.</summary>
    public Driver ExpectText(string part) =>
        Screen.Texts.Any(text => text.Contains(part))
            ? this
            : throw new PlayException($"The text \"{part}\" is not on the screen.", Screen.Describe());

    /// <summary>How much the player has of a currency or a material.</summary>
    public long GetCurrencyAmount(string currency) =>
        GetService<PlayerCurrencies>().GetCurrencyItem(currency)?.ItemCount ?? 0;

    public static bool IsVisible(string target) => FindObject(target) != null;

    /// <param name="target">For example "Sell", or "Sell #2" for the second match.</param>
    static SceneObject FindObject(string target)
    {
        if (target.Split(" #") is [var name, var numberText] && int.TryParse(numberText, out int number))
            return Screen.FindObjects(name).ElementAtOrDefault(number - 1);
        return Screen.FindObjects(target).FirstOrDefault();
    }

    public static Vector2 GetScreenPoint(SceneObject target) =>
        target.Rect == null
            ? Camera.Main.WorldToScreen(target.Transform.Position).AsVector2()
            : Screen.FindClickPoint(target) ?? Screen.GetVisibleRect(target).Center;
}
