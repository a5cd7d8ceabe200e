/*
 * Shows which of two pages is selected. SetActiveMode stores the choice, kills the running
 * sequence and builds a new one that slides the highlight, cross-fades the two backgrounds and
 * tints the labels and icons, all at the same time. Created replays the stored choice and finishes
 * it immediately. The component only displays the mode and tells nobody about a change.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A switch between two pages, such as crafting and merging. A highlight slides to the selected page's name.
/// </summary>
public sealed class CraftModeSwitchComponent : Component
{
    const float UsualDistance = 258;

    [Authored("highlight")]
    RectTransform _dynamicPartTransform;

    [Authored("firstGround")]
    CanvasGroup _craftBackgroundGroup;

    [Authored("secondGround")]
    CanvasGroup _mergerBackgroundGroup;

    [Authored("firstLabel")]
    Label _craftModeLabel;

    [Authored("secondLabel")]
    Label _mergeModeLabel;

    [Authored("firstIcon"), Optional]
    Image _craftModeIcon;

    [Authored("secondIcon"), Optional]
    Image _mergeModeIcon;
    Color _activeColor = Color.Parse("14182B");
    Color _notActiveColor = Color.Parse("B5D3DD");
    float _animationTime = 0.25f;

    [Unused]
    float _moveDistance;

    Sequence _animationSequence;
    bool _isMergeActive;

    // The mode may have been set before a hidden switch is created. Show it now.
    protected override void Created()
    {
        SetActiveMode(_isMergeActive);
        // SetActiveMode has just assigned the sequence, so it is not null here. Completing it
        // jumps to the end values instead of sliding there.
        _animationSequence.Kill(complete: true);
    }

    public void SetActiveMode(bool isMergeActive)
    {
        _isMergeActive = isMergeActive;
        // Serves as both position and opacity: 0 puts the highlight at 0 and shows the first
        // background, 1 moves it by the full distance and shows the second.
        float mergeShare = isMergeActive ? 1 : 0;
        // A distance of 0 counts as not set, and UsualDistance applies.
        float distance = _moveDistance != 0 ? _moveDistance : UsualDistance;
        var craftColor = isMergeActive ? _notActiveColor : _activeColor;
        var mergeColor = isMergeActive ? _activeColor : _notActiveColor;
        // The field is null before the first call and after OnEnd has cleared it. Otherwise the
        // old sequence must stop, or two would drive the same targets.
        _animationSequence?.Kill();
        _animationSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .OnEnd(() => _animationSequence = null)
            .Insert(0, _dynamicPartTransform.SlideXTo(mergeShare * distance, _animationTime, Ease.OutCubic))
            .Insert(0, _craftBackgroundGroup.FadeTo(1 - mergeShare, _animationTime, Ease.OutCubic))
            .Insert(0, _mergerBackgroundGroup.FadeTo(mergeShare, _animationTime, Ease.OutCubic))
            .Insert(0, _craftModeLabel.TintTo(craftColor, _animationTime, Ease.OutCubic))
            .Insert(0, _mergeModeLabel.TintTo(mergeColor, _animationTime, Ease.OutCubic));

        // The icons come as a pair: only the first is tested, so a switch that has it needs the
        // second as well.
        if (!_craftModeIcon)
            return;
        _animationSequence
            .Insert(0, _craftModeIcon.TintTo(craftColor, _animationTime, Ease.OutCubic))
            .Insert(0, _mergeModeIcon.TintTo(mergeColor, _animationTime, Ease.OutCubic));
    }
}
