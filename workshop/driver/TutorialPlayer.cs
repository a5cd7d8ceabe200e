namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Battle.WorldSpace;
using Korvo.Engine;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>
/// Plays the tutorial like a beginner: taps what its hand or frame shows, drags where the hand drags, continues
/// dialogues, waits for fights to end, and follows the hints in the forge.
/// </summary>
/// <param name="album">The name under which a screenshot of each step is saved; null for none.</param>
public sealed class TutorialPlayer(Driver game, string album = null)
{
    const int MaxTries = 12;
    static readonly TimeSpan ShortWait = TimeSpan.FromSeconds(0.2);
    static readonly TimeSpan MaxIdleTime = TimeSpan.FromSeconds(70);
    static readonly TimeSpan HandAnimationTime = TimeSpan.FromSeconds(3);

    /// <summary>Raised before each step, with a name that can be used for a picture.</summary>
    public event Action<string> StepStarting;

    /// <summary>The number of texts that the player had to read before his first action; -1 until then.</summary>
    public int TextsBeforeFirstAction { get; private set; } = -1;

    readonly List<string> _tappedButtons = [];
    int _textCount;
    int _stepCount;
    int _repetitions;
    (string Screen, Vector2 Place) _lastTap;

    /// <summary>The names of the buttons that the player has tapped because the tutorial showed them.</summary>
    public IReadOnlyList<string> TappedButtons => _tappedButtons;

    /// <summary>The point that the tutorial wants the player to tap, in pixels; null if it shows none.</summary>
    public static Vector2? HighlightedPoint
    {
        get
        {
            if (IsHandVisible)
                return HandPoint;
            return HighlightFrame is { } frame ? Driver.GetScreenPoint(frame.Object) : null;
        }
    }

    /// <summary>The name of the button at <see cref="HighlightedPoint"/>, below the tutorial's overlay.</summary>
    public static string HighlightedName => HighlightedPoint is { } place ? FindButtonName(place) : null;

    static TutorialHandPointer Hand => SceneObject.FindActiveComponents<TutorialHandPointer>().FirstOrDefault();
    static bool IsHandVisible =>
        Hand is { } hand && hand.Object.ActiveInHierarchy && hand.GetComponent<CanvasGroup>().Alpha > 0;
    static Vector2 HandPoint => UiSpace.ToScreen(Hand.Object.Rect.Position);
    static TutorialSelector HighlightFrame =>
        SceneObject.FindActiveComponents<TutorialSelector>().FirstOrDefault(frame => frame.IsSeen);

    static string FindButtonName(Vector2 point)
    {
        var hits = new List<UiHit>();
        UiInput.RaycastAll(point, hits);
        hits.RemoveAll(hit => hit.Object.GetComponentInParent<TutorialObject>() != null);
        return hits.Count == 0 ? null : (hits[0].Object.GetComponentInParent<Button>()?.Object ?? hits[0].Object).Name;
    }

    /// <summary>Follows the tutorial until the condition is met.</summary>
    public TutorialPlayer FollowUntil(Func<bool> condition)
    {
        var idle = TimeSpan.Zero;
        while (!condition())
        {
            if (idle > MaxIdleTime)
                throw new PlayException("The tutorial does not show what to do next.", DescribeState());
            idle = DoNextStep() ? TimeSpan.Zero : idle + ShortWait;
            game.Wait(ShortWait);
        }
        return this;
    }

    string DescribeState() =>
        string.Join(
            '\n',
            game.Pair.Log.Where(line => line.StartsWith("TUTORIAL")).TakeLast(8).Append(Screen.Describe())
        );

    /// <summary>Does the next step that the tutorial shows. False if the player can only wait.</summary>
    public bool DoNextStep()
    {
        if (Screen.CurrentNode == ForgeActions.ForgeNode)
            return DoStep("forge", DoForgeWork);
        if (
            Screen.Graph is not { IsTransitioning: false }
            || Screen.CurrentNode is "BattleScreenNode" or "BattleLoadingNode"
        )
            return false;
        if (Screen.CurrentNode is "DialogSkipPopupNode" or BattleActions.GiveUpPopup)
            return DoStep("stay", () => game.GoBack()); // Does not skip the dialogue or leave the battle.
        if (Screen.CurrentNode.StartsWith("Dialog"))
        {
            if (!Driver.IsVisible("prompt"))
                return false;
            _textCount++;
            AnnounceStep("talk");
            DetectRepetition(screen: string.Concat(Screen.Texts), place: Vector2.Zero);
            game.TapWithoutWaiting("prompt").Wait(1);
            return true;
        }
        if (IsHandVisible)
            return DoStep(Screen.CurrentNode, FollowHand);
        if (HighlightFrame is { } frame)
            return DoStep(Screen.CurrentNode, () => Tap(Driver.GetScreenPoint(frame.Object)));
        return false;
    }

    void DoForgeWork()
    {
        if (DialogWindow.IsAnyShowed)
            game.GoBack(); // Does not give up this craft.
        game.DoForgeWork();
    }

    bool DoStep(string name, Action action)
    {
        if (TextsBeforeFirstAction < 0)
            TextsBeforeFirstAction = _textCount;
        AnnounceStep(name);
        action();
        return true;
    }

    void AnnounceStep(string name)
    {
        if (album != null)
            game.SaveScreenshot($"{album} {++_stepCount:000} {name}");
        StepStarting?.Invoke(name);
    }

    /// <summary>Throws if the same tap was repeated too often without any effect.</summary>
    void DetectRepetition(string screen, Vector2 place)
    {
        _repetitions = _lastTap == (screen, place) ? _repetitions + 1 : 0;
        _lastTap = (screen, place);
        if (_repetitions == MaxTries)
            throw new PlayException($"Tapping {place} has no effect.", DescribeState());
    }

    void Tap(Vector2 place)
    {
        DetectRepetition(Screen.CurrentNode, place);
        _tappedButtons.Add(FindButtonName(place));
        game.WaitForButtonAt(place).TapWithoutWaiting(place);
    }

    /// <summary>Taps where the hand stays. If the hand moves, drags from its start to its end.</summary>
    void FollowHand()
    {
        var start = HandPoint;
        StepWhile(() => IsHandVisible, ShortWait);
        if (!IsHandVisible)
            return;

        bool isHandStill = Vector2.Distance(start, HandPoint) < 2;
        if (isHandStill)
        {
            Tap(HandPoint);
            return;
        }

        // The hand shows a drag again and again, and disappears in between. Waits for the next time.
        StepWhile(() => IsHandVisible, HandAnimationTime);
        if (IsHandVisible)
            return; // The hand has only moved to another button.
        StepWhile(() => !IsHandVisible, 2 * HandAnimationTime);
        if (!IsHandVisible)
            return; // The tutorial no longer shows the hand.

        start = HandPoint;
        var end = start;
        for (var time = TimeSpan.Zero; time < HandAnimationTime && IsHandVisible; time += ClientServerPair.FrameTime)
        {
            end = HandPoint;
            game.Pair.Step();
        }
        if (Screen.CurrentNode != "PreBattleScreen")
            return; // Heroes can no longer be placed.

        DetectRepetition(Screen.CurrentNode, start);
        // The camera moves while a hero is held, but the cell that was shown stays the same.
        var cell = WorldGrid
            .AllCells(PlacementActions.Grid.GridSize)
            .MinBy(cell => Vector2.Distance(PlacementActions.GetScreenPoint(cell), end));
        PlayerInput.MovePointer(start);
        PlayerInput.PressPointer();
        game.Pair.Step();
        game.DragPointerTo(() => PlacementActions.GetScreenPoint(cell)).ReleasePointer();
    }

    void StepWhile(Func<bool> condition, TimeSpan maxTime)
    {
        for (var time = TimeSpan.Zero; time < maxTime && condition(); time += ClientServerPair.FrameTime)
            game.Pair.Step();
    }
}
