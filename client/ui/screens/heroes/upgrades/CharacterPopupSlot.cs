namespace Korvo.UI.Window;

using Korvo.Engine;

/// <summary>
/// One hero of an upgrade screen: his figure, his flag and his panel, which rest where the template has them or wait to
/// one side.
/// </summary>
public sealed class CharacterPopupSlot : Component
{
    /// <summary>Beyond the edge of the widest window.</summary>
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

    (RectTransform Part, float Home)[] _parts;

    /// <summary>Null while the slot has no hero.</summary>
    public BaseCharacterUpWidget Widget { get; private set; }

    /// <summary>The panel first.</summary>
    (RectTransform Part, float Home)[] Parts =>
        _parts ??= [
            .. new[] { _widgetSpawner.Object.Rect, _flagTransform, _heroPlace }.Select(part =>
                (part, part.AnchoredPosition.X)
            ),
        ];

    protected override void Created() =>
        _widgetSpawner.OnObjectAdded += (_, panel) =>
        {
            Widget = panel.Get<BaseCharacterUpWidget>();
            Widget.ResetPositions();
        };

    /// <param name="side">-1 for left, 0 for the middle, 1 for right.</param>
    public void Place(int side)
    {
        foreach (var (part, rest) in Parts)
            part.AnchoredPosition = part.AnchoredPosition with { X = rest + side * SideDistance };
    }

    /// <inheritdoc cref="Place"/>
    public void Slide(
        Sequence sequence,
        int side,
        float seconds,
        Ease ease,
        float panelDelay = 0,
        float figureDelay = 0
    )
    {
        foreach (var (index, (part, rest)) in Parts.Index())
            sequence.Insert(
                index == 0 ? panelDelay : figureDelay,
                part.SlideXTo(rest + side * SideDistance, seconds, ease)
            );
    }

    public void Play(string state)
    {
        if (Figure.AnimatorControllerLoader.OrNull() is { IsAnimatorReady.Value: true } moves)
            moves.PlayState(state);
    }
}
