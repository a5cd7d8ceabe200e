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
public sealed class TutorialPlayer(Driver game, string album = null)
{
    const int MaxTries = 12;
    static readonly TimeSpan Moment = TimeSpan.FromSeconds(0.2);
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(70);
    static readonly TimeSpan Cycle = TimeSpan.FromSeconds(3);

    /// <summary>Told before each thing that he does, in a word that can name a picture.</summary>
    public event Action<string> StepStarting;

    /// <summary>How many texts he was given to read before he did something of his own.</summary>
    public int TextsBeforeFirstAction { get; private set; } = -1;

    readonly List<string> _pressed = [];
    int _read;
    int _done;
    int _sameAgain;
    (string Screen, Vector2 Place) _last;

    /// <summary>The names of what he has tapped because it was shown to him.</summary>
    public IReadOnlyList<string> Pressed => _pressed;

    /// <summary>Where he is to tap, in pixels; null while nothing is shown.</summary>
    public static Vector2? HighlightedPoint
    {
        get
        {
            if (IsHandVisible)
                return HandPoint;
            return Frame is { } frame ? Driver.GetPoint(frame.Object) : null;
        }
    }

    /// <summary>The button that lies there, below the overlay.</summary>
    public static string HighlightedName => HighlightedPoint is { } place ? GetName(place) : null;

    static TutorialHandPointer Hand => SceneObject.FindAll<TutorialHandPointer>().FirstOrDefault();
    static bool IsHandVisible => Hand is { } hand && hand.Object.ActiveInHierarchy && hand.Get<CanvasGroup>().Alpha > 0;
    static Vector2 HandPoint => UiSpace.ToScreen(Hand.Object.Rect.Position);
    static TutorialSelector Frame => SceneObject.FindAll<TutorialSelector>().FirstOrDefault(frame => frame.IsSeen);

    static string GetName(Vector2 place)
    {
        var hits = new List<UiHit>();
        UiInput.RaycastAll(place, hits);
        hits.RemoveAll(hit => hit.Object.GetUp<TutorialObject>() != null);
        return hits.Count == 0 ? null : (hits[0].Object.GetUp<Button>()?.Object ?? hits[0].Object).Name;
    }

    /// <summary>Does as he is told, until something has happened.</summary>
    public TutorialPlayer FollowUntil(Func<bool> isLearned)
    {
        var idle = TimeSpan.Zero;
        while (!isLearned())
        {
            if (idle > Patience)
                throw new PlayException("Nothing shows the apprentice what to do.", Describe());
            idle = DoNextStep() ? TimeSpan.Zero : idle + Moment;
            game.Wait(Moment);
        }
        return this;
    }

    string Describe() =>
        string.Join(
            '\n',
            game.Pair.Log.Where(line => line.StartsWith("TUTORIAL")).TakeLast(8).Append(Screen.Describe())
        );

    /// <summary>False if there was nothing to do but wait.</summary>
    public bool DoNextStep()
    {
        if (Screen.CurrentNode == ForgeActions.ForgeNode)
            return DoStep("forge", DoForgeWork);
        if (
            Screen.Graph is not { IsChanging: false }
            || Screen.CurrentNode is "BattleScreenNode" or "BattleLoadingNode"
        )
            return false;
        if (Screen.CurrentNode is "DialogSkipPopupNode" or BattleActions.GiveUpPopup)
            return DoStep("stay", () => game.Back()); // Asked whether to skip the talk or to leave the battle, he says no.
        if (Screen.CurrentNode.StartsWith("Dialog"))
        {
            if (!Driver.IsVisible("prompt"))
                return false;
            _read++;
            AnnounceStep("talk");
            DetectRepetition(string.Concat(Screen.Texts), default);
            game.Touch("prompt").Wait(1);
            return true;
        }
        if (IsHandVisible)
            return DoStep(Screen.CurrentNode, FollowHand);
        if (Frame is { } frame)
            return DoStep(Screen.CurrentNode, () => Tap(Driver.GetPoint(frame.Object)));
        return false;
    }

    void DoForgeWork()
    {
        if (DialogWindow.IsAnyShowed)
            game.Back(); // Asked whether to give up this craft, he says no.
        game.DoForgeWork();
    }

    bool DoStep(string what, Action act)
    {
        if (TextsBeforeFirstAction < 0)
            TextsBeforeFirstAction = _read;
        AnnounceStep(what);
        act();
        return true;
    }

    void AnnounceStep(string what)
    {
        if (album != null)
            game.SavePicture($"{album} {++_done:000} {what}");
        StepStarting?.Invoke(what);
    }

    /// <summary>What does not answer again and again leads nowhere.</summary>
    void DetectRepetition(string screen, Vector2 place)
    {
        _sameAgain = _last == (screen, place) ? _sameAgain + 1 : 0;
        _last = (screen, place);
        if (_sameAgain == MaxTries)
            throw new PlayException($"The apprentice presses {place} in vain.", Describe());
    }

    void Tap(Vector2 place)
    {
        DetectRepetition(Screen.CurrentNode, place);
        _pressed.Add(GetName(place));
        game.WaitForButton(place).Touch(place);
    }

    /// <summary>
    /// A hand that stays where it is wants a tap; one that sets out is followed to the end of its way.
    /// </summary>
    void FollowHand()
    {
        var start = HandPoint;
        var wait = TimeSpan.Zero;
        for (; wait < Moment && IsHandVisible; wait += ClientServerPair.FrameTime)
            game.Pair.Step();
        if (!IsHandVisible)
            return;
        if (Vector2.Distance(start, HandPoint) < 2)
        {
            Tap(HandPoint);
            return;
        }
        for (wait = TimeSpan.Zero; wait < Cycle && IsHandVisible; wait += ClientServerPair.FrameTime)
            game.Pair.Step();
        if (IsHandVisible)
            return; // It has only gone to another place.
        for (wait = TimeSpan.Zero; wait < 2 * Cycle && !IsHandVisible; wait += ClientServerPair.FrameTime)
            game.Pair.Step();
        if (!IsHandVisible)
            return; // Nobody is to be led any more.
        start = HandPoint;
        var end = start;
        for (wait = TimeSpan.Zero; wait < Cycle && IsHandVisible; wait += ClientServerPair.FrameTime)
        {
            end = HandPoint;
            game.Pair.Step();
        }
        if (Screen.CurrentNode != "PreBattleScreen")
            return; // Somebody else has gone on.
        DetectRepetition(Screen.CurrentNode, start);
        // The camera moves while a hero is held, but the cell that was shown stays the same.
        var cell = WorldGrid
            .AllCells(PlacementActions.Field.GridSize)
            .MinBy(cell => Vector2.Distance(PlacementActions.GetPoint(cell), end));
        Device.MovePointer(start);
        Device.PressPointer();
        game.Pair.Step();
        game.MoveHeldTo(() => PlacementActions.GetPoint(cell)).Drop();
    }
}
