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
public sealed class Driver(Pair pair)
{
    public const string Town = "TownScreenNode";

    const int FramesToRest = 25;
    const int MostFramesToRead = 100;
    const int DragFrames = 12;
    const int MostWaysBack = 12;
    const int MostSteps = 40;
    const int SecondsToSettle = 3;
    const int LongestTroubleInSeconds = 60;

    /// <summary>
    /// Shorter waits pass in ordinary frames, so that whatever moves does it as it would before a player.
    /// </summary>
    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(30);

    public Pair Pair => pair;

    /// <summary>Where pictures go that are named without a full path.</summary>
    public string Pictures { get; set; } =
        Path.GetFullPath("../artifacts/pictures", ContentBuilder.Program.FindSources());

    /// <summary>Words of the errors that a walk brings about on purpose.</summary>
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
    /// A text, the name of an object or of a picture (see <see cref="Sight.Find"/>), with " #2" for the second such; or
    /// "640,360".
    /// </param>
    public Driver Tap(string what) => Tap(InWindow(what));

    public Driver Tap(SceneObject target) => Tap(PlaceOf(target));

    public Driver Tap(Vector2 point) => AwaitReady(point).Touch(point).Rest();

    /// <summary>Until a button that has only just come there would take a tap.</summary>
    public Driver AwaitReady(Vector2 point)
    {
        for (int frames = 0; frames < MostFramesToRead && Sight.ButtonAt(point) is { IsReady: false }; frames++)
            pair.Step();
        return this;
    }

    /// <summary>
    /// A tap after which nothing is waited for: to be quicker than the game, or to look at what it sets in motion.
    /// </summary>
    public Driver Touch(string what) => Touch(InWindow(what));

    static Vector2 InWindow(string what)
    {
        var point = PlaceOf(what);
        return Sight.Window.Grow(1).Contains(point)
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

    public Driver Drag(string from, string to) => Drag(PlaceOf(from), PlaceOf(to));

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
        return Rest();
    }

    /// <summary>Turns the wheel over something; steps above zero go down the list.</summary>
    public Driver Scroll(string over, float steps) => Scroll(PlaceOf(over), steps);

    public Driver Scroll(Vector2 over, float steps)
    {
        Device.MovePointer(over);
        Device.Scroll(new(0, -steps));
        return Rest();
    }

    /// <summary>Taps the part of this name where such a thing of the game is shown.</summary>
    /// <param name="list">Where to look for it, from the beginning on; without one it must be in sight.</param>
    public Driver TapOn(Predicate<object> isIt, string part, string list = null)
    {
        for (int step = 0; ; step++)
        {
            if (Sight.FindOn(isIt, part) is [var found, ..] && Sight.Reach(found) is { } point)
                return Tap(point);
            if (list == null || step > MostSteps)
                throw new PlayException($"The \"{part}\" that is to be tapped is not in sight.", Sight.Describe());
            Scroll(list, step == 0 ? -MostSteps : 1);
        }
    }

    public Driver Type(string text)
    {
        Device.Type(text);
        return Rest();
    }

    public Driver Press(Key key)
    {
        Device.PressKey(key);
        Device.ReleaseKey(key);
        return Rest();
    }

    public Driver Back() => Press(Key.Escape);

    /// <summary>The right button shows the testers' tools, and hides them.</summary>
    public Driver SwitchTools()
    {
        Device.PressPointer(PointerButton.Right);
        Device.ReleasePointer(PointerButton.Right);
        return Rest();
    }

    /// <summary>The side menu or the list of materials is open.</summary>
    static bool IsTownCovered =>
        SceneObject.FindAll<SideMenuView>() is [{ IsMenuOpen: true }]
        || SceneObject.FindAll<ResourcesListWidget>().Any(list => list.IsOpen);

    /// <summary>Goes Back until the town is seen with nothing over it.</summary>
    public Driver GoHome()
    {
        var passed = new List<string>();
        int rewards = 0;
        for (int tries = 0; Sight.Node != Town || DialogWindow.IsAnyShowed || IsTownCovered; tries++)
        {
            // One that is taken is a step on the way, however many there are.
            int left = Get<RewardModel>().Waiting.Count;
            if (left < rewards)
                tries = 0;
            rewards = left;
            passed.Add(Sight.Node);
            if (tries == MostWaysBack)
                throw new PlayException($"Back does not lead home: {string.Join(", ", passed)}.", Sight.Describe());
            if (tries >= MostWaysBack / 2)
                Wait(3); // A show may have to end first.
            if (Sight.Node == null)
                Wait(1); // Another place is being loaded.
            else if (Sight.Node == Battles.GiveUpQuestion)
                this.GiveUp().Wait(1);
            else if (!DialogWindow.IsAnyShowed && Gallery.WaysOut.TryGetValue(Sight.Node, out var leave))
                leave(this);
            else
                Back();
        }
        pair.UntilOpened();
        return this;
    }

    /// <summary>Sends a message of the interface: the way into a window to which no button leads yet.</summary>
    public Driver Send(string message)
    {
        Get<UIMessenger>().RaiseEvent(new UIMessage(message));
        return Rest();
    }

    /// <summary>Changes something on the server, by a turn of this player's, and lets the game take it in.</summary>
    public Driver Act(Action<Turn> change)
    {
        pair.Act(change);
        return Rest();
    }

    // ---- time ----

    public Driver Wait(TimeSpan time)
    {
        if (time > ShortWait)
            Rest().Pair.Wait(time).Step(FramesToRest); // A window on its way would not survive a frame of a minute.
        else
            pair.Step((int)Math.Ceiling(time / Pair.Frame));
        return this;
    }

    public Driver Wait(double seconds) => Wait(TimeSpan.FromSeconds(seconds));

    /// <summary>
    /// Closes the game, and the server that came with it, and starts both again so much later. Messages that come then
    /// are left to whoever plays.
    /// </summary>
    public Driver Leave(TimeSpan time)
    {
        pair.Restart().StepOthers(TimeSpan.Zero); // The server hears that he has gone.
        pair.Server.Time.Advance(time);
        pair.Server.Restart();
        pair.Client.Start();
        pair.UntilStarted(() => DialogWindow.IsAnyShowed).UntilOpened();
        return Rest();
    }

    /// <summary>Turns frames until the screens have not been changing for half a second.</summary>
    public Driver Rest()
    {
        int calm = 0;
        pair.Until(
            () =>
            {
                calm = Sight.Graph is { IsChanging: true } ? 0 : calm + 1;
                return calm > FramesToRest;
            },
            "the end of the change of screens"
        );
        return this;
    }

    /// <summary>
    /// After a trouble: answers what the game says and asks, until the player can see and do something again.
    /// </summary>
    public Driver Settle()
    {
        for (int second = 0, calm = 0; calm < SecondsToSettle; second++)
        {
            if (second == LongestTroubleInSeconds)
                throw new PlayException("The game does not come back.", Sight.Describe());
            Newcomer.Answer();
            if (DialogWindow.IsAnyShowed)
                Back();
            Wait(1);
            calm =
                Sight.Graph is { IsChanging: false, Current: KorvoUIScreenNode } && !DialogWindow.IsAnyShowed
                    ? calm + 1
                    : 0;
        }
        return this;
    }

    // ---- eyes ----

    public Driver Resize(int width, int height)
    {
        pair.Eye.Resize(width, height);
        return Rest();
    }

    /// <summary>Saves a picture of what the player sees.</summary>
    public Driver Picture(string file)
    {
        pair.Eye.See(Path.Combine(Pictures, Path.HasExtension(file) ? file : file + ".png"), () => pair.Step());
        return this;
    }

    /// <summary>Has every frame drawn while something is played, so that it can be measured.</summary>
    public void Watch(Action play) => pair.Eye.Watch(play);

    /// <summary>Saves a picture, and makes sure that the player can read all of it.</summary>
    public Driver See(string name)
    {
        Picture(name);
        return Sight.Flaws().ToArray() is [_, ..] flaws
            ? throw new PlayException($"{name}: {string.Join("; ", flaws)}.")
            : this;
    }

    /// <summary>Fails unless this is on the screen.</summary>
    public Driver Expect(string what)
    {
        PlaceOf(what);
        return this;
    }

    /// <summary>
    /// Where a tap has to go, in pixels from the lower left corner. People write points as in a picture, from the upper
    /// left.
    /// </summary>
    public static Vector2 PlaceOf(string what)
    {
        if (
            what.Split(',') is [var left, var top]
            && int.TryParse(left, out int x)
            && int.TryParse(top, out int y)
            && !Sight.Texts.Contains(what)
        )
            return new(x, Device.Height - y);
        var found = Called(what) ?? (SceneObject.Find(what) is { Rect: null } inWorld ? inWorld : null);
        return found
            ? PlaceOf(found)
            : throw new PlayException($"Nothing called \"{what}\" is to be seen.", Sight.Describe());
    }

    /// <summary>Fails unless these words are written somewhere, whatever stands before and after them.</summary>
    public Driver Read(string part) =>
        Sight.Texts.Any(text => text.Contains(part))
            ? this
            : throw new PlayException($"\"{part}\" is written nowhere.", Sight.Describe());

    /// <summary>How much the player has of a currency or a material.</summary>
    public long Has(string currency) => Get<PlayerCurrencies>().GetCurrencyItem(currency)?.ItemCount ?? 0;

    public static bool IsSeen(string what) => Called(what) != null;

    static SceneObject Called(string what)
    {
        var (name, number) =
            what.Split(" #") is [var first, var second] && int.TryParse(second, out int n) ? (first, n) : (what, 1);
        return Sight.Find(name).ElementAtOrDefault(number - 1);
    }

    public static Vector2 PlaceOf(SceneObject o) =>
        o.Rect == null
            ? Camera.Main.WorldToScreen(o.Transform.Position).AsVector2()
            : Sight.Reach(o) ?? Sight.Seen(o).Center;
}
