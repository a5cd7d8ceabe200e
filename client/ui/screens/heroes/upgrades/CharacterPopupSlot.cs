namespace Korvo.UI.Window;

using Korvo.Engine;

/// <summary>
/// One of the three heroes on an upgrade screen, with model, flag and panel. These parts are either at their positions
/// from the template, or outside the window.
/// </summary>
public sealed class CharacterPopupSlot : Component
{
    /// <summary>
    /// How far a part moves to leave the window. Larger than the widest possible window, in reference units.
    /// </summary>
    const float SideDistance = 2400;

    [Authored("panel")]
    PrefabsDataView _widgetSpawner;

    [Authored("flag")]
    RectTransform _flagTransform;

    [Authored("place")]
    RectTransform _heroPlace;

    [Authored("figure")]
    public HeroModelDataView Figure;

    [Authored("effect")]
    public UIPrefabComponent Effect;

    (RectTransform Part, float NormalX)[] _parts;

    /// <summary>Null while the slot has no hero.</summary>
    public BaseCharacterUpWidget Widget { get; private set; }

    /// <summary>The parts that move, with their normal X positions.</summary>
    (RectTransform Part, float NormalX)[] MovingParts =>
        _parts ??= [
            .. new[] { _widgetSpawner.Object.Rect, _flagTransform, _heroPlace }.Select(part =>
                (part, part.AnchoredPosition.X)
            ),
        ];

    protected override void Created() =>
        _widgetSpawner.OnObjectAdded += (_, panel) =>
        {
            Widget = panel.GetComponent<BaseCharacterUpWidget>();
            Widget.ResetPositions();
        };

    /// <param name="side">-1 for left, 0 for the middle, 1 for right.</param>
    public void Place(int side)
    {
        foreach (var (part, normalX) in MovingParts)
            part.AnchoredPosition = part.AnchoredPosition with { X = normalX + side * SideDistance };
    }

    /// <param name="side">-1 for left, 0 for the middle, 1 for right.</param>
    public void Slide(
        Sequence sequence,
        int side,
        float seconds,
        Ease ease,
        float panelDelay = 0,
        float figureDelay = 0
    )
    {
        foreach (var (part, normalX) in MovingParts)
        {
            bool isPanel = part == _widgetSpawner.Object.Rect;
            float delay = isPanel ? panelDelay : figureDelay;
            sequence.Insert(delay, part.SlideXTo(normalX + side * SideDistance, seconds, ease));
        }
    }

    public void Play(string state)
    {
        if (Figure.AnimatorControllerLoader.OrNull() is { IsAnimatorReady.Value: true } animator)
            animator.PlayState(state);
    }
}
