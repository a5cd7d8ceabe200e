namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>
/// A player who knows nothing. He taps what the tutorial's hand or frame shows him, drags where the hand drags, goes on in dialogues,
/// waits out fights, and follows the forge's own hints.
/// </summary>
public sealed class Apprentice(Driver game)
{
    const int MostTries = 12;
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.2), Patience = TimeSpan.FromSeconds(40), Cycle = TimeSpan.FromSeconds(3);

    /// <summary>Told before each thing that he does, in a word that can name a picture.</summary>
    public event Action<string> Doing;

    /// <summary>How many texts he was given to read before he did something of his own.</summary>
    public int ReadFirst { get; private set; } = -1;

    int _read, _sameAgain;
    (string Node, Vector2 Place) _last;

    static TutorialHandPointer Hand => SceneObject.FindAll<TutorialHandPointer>().FirstOrDefault();
    static bool IsHandSeen => Hand is { } hand && hand.Object.ActiveInHierarchy && hand.Get<CanvasGroup>().Alpha > 0;
    static Vector2 Tip => UiSpace.ToScreen(Hand.Object.Rect.Position);
    static TutorialSelector Frame => SceneObject.FindAll<TutorialSelector>().FirstOrDefault(frame => frame.IsSeen);

    /// <summary>Does as he is told, until something has happened.</summary>
    public void LearnUntil(Func<bool> isLearned)
    {
        var idle = TimeSpan.Zero;
        while (!isLearned())
        {
            if (idle > Patience) throw new PlayException("Nothing shows the apprentice what to do.", Describe());
            idle = DoNext() ? TimeSpan.Zero : idle + Moment;
            game.Wait(Moment);
        }
    }

    string Describe() => string.Join('\n', game.Pair.Log.Where(line => line.StartsWith("TUTORIAL")).TakeLast(8).Append(Sight.Describe()));

    /// <summary>False if there was nothing to do but wait.</summary>
    public bool DoNext()
    {
        if (Sight.Node == Smithing.Screen) return Do("forge", () => game.Smith());
        if (Sight.Graph is not { IsChanging: false } || Sight.Node is "BattleScreenNode" or "BattleLoadingNode") return false;
        if (Sight.Node.StartsWith("Dialog"))
        {
            _read++;
            Doing?.Invoke("talk");
            game.Touch(new Vector2(Device.Width, Device.Height) / 2).Wait(TimeSpan.FromSeconds(1));
            return true;
        }
        if (IsHandSeen) return Do(Sight.Node, FollowHand);
        if (Frame is { } frame) return Do(Sight.Node, () => Tap(Driver.PlaceOf(frame.Object)));
        return false;
    }

    bool Do(string what, Action act)
    {
        if (ReadFirst < 0) ReadFirst = _read;
        Doing?.Invoke(what);
        act();
        return true;
    }

    /// <summary>What does not answer again and again leads nowhere.</summary>
    void Count(Vector2 place)
    {
        _sameAgain = _last == (Sight.Node, place) ? _sameAgain + 1 : 0;
        _last = (Sight.Node, place);
        if (_sameAgain == MostTries) throw new PlayException($"The apprentice presses {place} in vain.", Describe());
    }

    void Tap(Vector2 place)
    {
        Count(place);
        game.Touch(place);
    }

    /// <summary>A hand that stays where it is wants a tap; one that sets out is followed to the end of its way.</summary>
    void FollowHand()
    {
        var (start, wait) = (Tip, TimeSpan.Zero);
        for (; wait < Moment && IsHandSeen; wait += Pair.Frame) game.Pair.Step();
        if (Vector2.Distance(start, Tip) < 2)
        {
            Tap(Tip);
            return;
        }
        for (wait = TimeSpan.Zero; wait < Cycle && IsHandSeen; wait += Pair.Frame) game.Pair.Step();
        if (IsHandSeen) return; // It has only gone to another place.
        game.Pair.Until(() => IsHandSeen, "the hand's next way");
        start = Tip;
        var end = start;
        for (wait = TimeSpan.Zero; wait < Cycle && IsHandSeen; wait += Pair.Frame)
        {
            end = Tip;
            game.Pair.Step();
        }
        if (Sight.Node != "PreBattleScreen") return; // Somebody else has gone on.
        Count(start);
        // The camera moves while a hero is held, but the cell that was shown stays the same.
        var cell = WorldGrid.AllCells(Placing.Field.GridSize).MinBy(cell => Vector2.Distance(Placing.PlaceOf(cell), end));
        Device.MovePointer(start);
        Device.PressPointer();
        game.Pair.Step();
        game.CarryTo(() => Placing.PlaceOf(cell)).LetGo();
    }
}
