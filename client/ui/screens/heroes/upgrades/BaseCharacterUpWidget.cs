namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Compares a hero's current values with those after the next upgrade. During an upgrade, the values are hidden until
/// the server has replied. The last upgrade replaces the panel by its final form, which has wings.
/// </summary>
public abstract class BaseCharacterUpWidget : Component
{
    const float FadeTime = 0.25f;
    const float ColumnWidth = 390;
    const float HiddenWingAngle = 15;
    const float WingDelay = 0.025f;

    [Authored("button")]
    Button _upgradeButton;

    [Authored("normal")]
    RectTransform _nonMaxRarityTransform;

    [Authored("final")]
    RectTransform _maxRarityTransform;

    [Authored("now")]
    CanvasGroup _canvasGroupCurrent;

    [Authored("next")]
    CanvasGroup _canvasGroupNext;

    [Authored("finalStats")]
    CanvasGroup _canvasGroupStatsMax;

    /// <summary>The columns for the current level, the next one, and a hidden one for the level after that.</summary>
    [Authored("columns")]
    List<RectTransform> _statObjectTransforms = [];

    /// <summary>From bottom to top, like <see cref="_leftWings"/>.</summary>
    [Authored("rightWings")]
    List<CanvasGroup> _rightWings = [];

    [Authored("leftWings")]
    List<CanvasGroup> _leftWings = [];
    float wingAnimTime = 0.4f;
    float _swapAnimationTime = 0.5f;

    Sequence _animationSequence;

    /// <summary>
    /// Resets all positions, sizes and transparencies, because the last animation may have been interrupted.
    /// </summary>
    public virtual void ResetPositions()
    {
        ResetPanels();
        ResetColumns();
        _canvasGroupStatsMax.Alpha = 1;
        _canvasGroupNext.Alpha = 1;
        _canvasGroupCurrent.Alpha = 1;
        SetWingsEnableStatus(isEnabled: true);
    }

    /// <summary>Gives both panels their normal size. The data decides which of them is visible.</summary>
    public void ResetPanels()
    {
        _maxRarityTransform.LocalScale = Vector3.One;
        _nonMaxRarityTransform.LocalScale = Vector3.One;
    }

    public virtual void SetAdditionalButtonsInteractableStatus(bool isInteractable) { }

    public virtual void ContextUpdated() => SetAdditionalButtonsInteractableStatus(isInteractable: true);

    public virtual void PlayFirstPhaseUpgradeAnimation(Action onAnimationComplete)
    {
        var sequence = RestartSequence(onAnimationComplete);
        _upgradeButton.Interactable = false; // The next update of the data decides again.
        SetAdditionalButtonsInteractableStatus(isInteractable: false);

        FadeValues(sequence, alpha: 0);
        // The column of the next level replaces that of the current one.
        foreach (var (place, column) in _statObjectTransforms.Index())
            sequence.Insert(FadeTime, column.SlideXTo(ColumnX(place - 1), FadeTime, Ease.OutCubic));
    }

    public virtual void PlaySecondPhaseUpgradeAnimation()
    {
        FadeValues(RestartSequence(onEnd: null), alpha: 1);
        ResetColumns(); // The data has moved on by a level, so the columns return to their places.
    }

    /// <summary>Replaces the normal panel by the final one, whose values are still hidden.</summary>
    public void PlaySwapAnimation(Action onAnimationComplete)
    {
        var sequence = RestartSequence(onAnimationComplete);
        SetWingsEnableStatus(isEnabled: false);
        _maxRarityTransform.LocalScale = Vector3.Zero;
        _maxRarityTransform.Object.SetActive(true);
        _canvasGroupStatsMax.Alpha = 0;
        sequence
            .Insert(0, _nonMaxRarityTransform.ScaleTo(0, _swapAnimationTime, Ease.OutCubic))
            .Insert(0, _maxRarityTransform.ScaleTo(1, _swapAnimationTime, Ease.OutCubic));
    }

    /// <summary>Shows the values and the wings of the final panel.</summary>
    public void PlaySwapAnimationSecond()
    {
        var sequence = RestartSequence(onEnd: null).Insert(0, _canvasGroupStatsMax.FadeTo(1, FadeTime));
        foreach (var (height, wing) in _rightWings.Index().Concat(_leftWings.Index()))
            sequence
                .Insert(height * WingDelay, wing.Transform.RotateTo(Vector3.Zero, wingAnimTime, Ease.OutCubic))
                .Insert(height * WingDelay, wing.FadeTo(1, wingAnimTime, Ease.OutCubic));
    }

    /// <param name="onEnd">Also called if the animation is interrupted.</param>
    Sequence RestartSequence(Action onEnd)
    {
        _animationSequence?.Kill();
        _animationSequence = new Sequence()
            .Unscaled()
            .OwnedBy(this)
            .OnEnd(() =>
            {
                _animationSequence = null;
                onEnd?.Invoke();
            });
        return _animationSequence;
    }

    void FadeValues(Sequence sequence, float alpha) =>
        sequence
            .Insert(0, _canvasGroupCurrent.FadeTo(alpha, FadeTime, Ease.OutCubic))
            .Insert(0, _canvasGroupNext.FadeTo(alpha, FadeTime, Ease.OutCubic));

    static float ColumnX(int place) => (place - 0.5f) * ColumnWidth;

    void ResetColumns()
    {
        foreach (var (place, column) in _statObjectTransforms.Index())
            column.AnchoredPosition = column.AnchoredPosition with { X = ColumnX(place) };
    }

    void SetWingsEnableStatus(bool isEnabled)
    {
        SetWings(_rightWings, isEnabled ? 0 : HiddenWingAngle);
        SetWings(_leftWings, isEnabled ? 0 : -HiddenWingAngle);

        void SetWings(IEnumerable<CanvasGroup> wings, float angle)
        {
            foreach (var wing in wings)
            {
                wing.Alpha = isEnabled ? 1 : 0;
                wing.Transform.LocalEuler = new(0, 0, angle);
            }
        }
    }
}
