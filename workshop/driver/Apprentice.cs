namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>
/// A player who knows nothing. He taps what the tutorial's hand or frame shows him, drags where the hand drags, goes on
/// in dialogues, waits out fights, and follows the forge's own hints.
/// </summary>
/// <param name="album">The name under which each thing that he does is pictured; null for no pictures.</param>
public sealed class Apprentice(Driver game, string album = null)
{
    const int MostTries = 12;
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.2);
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(70);
    static readonly TimeSpan Cycle = TimeSpan.FromSeconds(3);

    /// <summary>Told before each thing that he does, in a word that can name a picture.</summary>
    public event Action<string> Doing;

    /// <summary>How many texts he was given to read before he did something of his own.</summary>
    public int ReadFirst { get; private set; } = -1;

    readonly List<string> _pressed = [];
    int _read;
    int _done;
    int _sameAgain;
    (string Screen, Vector2 Place) _last;

    /// <summary>The names of what he has tapped because it was shown to him.</summary>
    public IReadOnlyList<string> Pressed => _pressed;

    /// <summary>Where he is to tap, in pixels; null while nothing is shown.</summary>
    public static Vector2? Shown
    {
        get
        {
            if (IsHandSeen)
                return Tip;
            return Frame is { } frame ? Driver.PlaceOf(frame.Object) : null;
        }
    }

    /// <summary>The button that lies there, below the overlay.</summary>
    public static string ShownName => Shown is { } place ? NameOf(place) : null;

    static TutorialHandPointer Hand => SceneObject.FindAll<TutorialHandPointer>().FirstOrDefault();
    static bool IsHandSeen => Hand is { } hand && hand.Object.ActiveInHierarchy && hand.Get<CanvasGroup>().Alpha > 0;
    static Vector2 Tip => UiSpace.ToScreen(Hand.Object.Rect.Position);
    static TutorialSelector Frame => SceneObject.FindAll<TutorialSelector>().FirstOrDefault(frame => frame.IsSeen);

    static string NameOf(Vector2 place)
    {
        var hits = new List<UiHit>();
        UiInput.RaycastAll(place, hits);
        hits.RemoveAll(hit => hit.Object.GetUp<TutorialObject>() != null);
        return hits.Count == 0 ? null : (hits[0].Object.GetUp<Button>()?.Object ?? hits[0].Object).Name;
    }

    /// <summary>Does as he is told, until something has happened.</summary>
    public Apprentice LearnUntil(Func<bool> isLearned)
    {
        var idle = TimeSpan.Zero;
        while (!isLearned())
        {
            if (idle > Patience)
                throw new PlayException("Nothing shows the apprentice what to do.", Describe());
            idle = DoNext() ? TimeSpan.Zero : idle + Moment;
            game.Wait(Moment);
        }
        return this;
    }

    string Describe() =>
        string.Join(
            '\n',
            game.Pair.Log.Where(line => line.StartsWith("TUTORIAL")).TakeLast(8).Append(Sight.Describe())
        );

    /// <summary>False if there was nothing to do but wait.</summary>
    public bool DoNext()
    {
        if (Sight.Node == Smithing.Screen)
            return Do("forge", Forge);
        if (Sight.Graph is not { IsChanging: false } || Sight.Node is "BattleScreenNode" or "BattleLoadingNode")
            return false;
        if (Sight.Node is "DialogSkipPopupNode" or Battles.GiveUpQuestion)
            return Do("stay", () => game.Back()); // Asked whether to skip the talk or to leave the battle, he says no.
        if (Sight.Node.StartsWith("Dialog"))
        {
            if (!Driver.IsSeen("prompt"))
                return false;
            _read++;
            Tell("talk");
            Count(string.Concat(Sight.Texts), default);
            game.Touch("prompt").Wait(1);
            return true;
        }
        if (IsHandSeen)
            return Do(Sight.Node, FollowHand);
        if (Frame is { } frame)
            return Do(Sight.Node, () => Tap(Driver.PlaceOf(frame.Object)));
        return false;
    }

    void Forge()
    {
        if (DialogWindow.IsAnyShowed)
            game.Back(); // Asked whether to give up this craft, he says no.
        game.Smith();
    }

    bool Do(string what, Action act)
    {
        if (ReadFirst < 0)
            ReadFirst = _read;
        Tell(what);
        act();
        return true;
    }

    void Tell(string what)
    {
        if (album != null)
            game.Picture($"{album} {++_done:000} {what}");
        Doing?.Invoke(what);
    }

    /// <summary>What does not answer again and again leads nowhere.</summary>
    void Count(string screen, Vector2 place)
    {
        _sameAgain = _last == (screen, place) ? _sameAgain + 1 : 0;
        _last = (screen, place);
        if (_sameAgain == MostTries)
            throw new PlayException($"The apprentice presses {place} in vain.", Describe());
    }

    void Tap(Vector2 place)
    {
        Count(Sight.Node, place);
        _pressed.Add(NameOf(place));
        game.AwaitReady(place).Touch(place);
    }

    /// <summary>
    /// A hand that stays where it is wants a tap; one that sets out is followed to the end of its way.
    /// </summary>
    void FollowHand()
    {
        var start = Tip;
        var wait = TimeSpan.Zero;
        for (; wait < Moment && IsHandSeen; wait += Pair.Frame)
            game.Pair.Step();
        if (!IsHandSeen)
            return;
        if (Vector2.Distance(start, Tip) < 2)
        {
            Tap(Tip);
            return;
        }
        for (wait = TimeSpan.Zero; wait < Cycle && IsHandSeen; wait += Pair.Frame)
            game.Pair.Step();
        if (IsHandSeen)
            return; // It has only gone to another place.
        for (wait = TimeSpan.Zero; wait < 2 * Cycle && !IsHandSeen; wait += Pair.Frame)
            game.Pair.Step();
        if (!IsHandSeen)
            return; // Nobody is to be led any more.
        start = Tip;
        var end = start;
        for (wait = TimeSpan.Zero; wait < Cycle && IsHandSeen; wait += Pair.Frame)
        {
            end = Tip;
            game.Pair.Step();
        }
        if (Sight.Node != "PreBattleScreen")
            return; // Somebody else has gone on.
        Count(Sight.Node, start);
        // The camera moves while a hero is held, but the cell that was shown stays the same.
        var cell = WorldGrid
            .AllCells(Placing.Field.GridSize)
            .MinBy(cell => Vector2.Distance(Placing.PlaceOf(cell), end));
        Device.MovePointer(start);
        Device.PressPointer();
        game.Pair.Step();
        game.CarryTo(() => Placing.PlaceOf(cell)).LetGo();
    }
}
