namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Compares a hero's numbers with those of his next step. An upgrade hides them while the server is asked, and shows
/// the new ones afterwards; the last one turns the panel into its final form, with wings.
/// </summary>
public abstract class BaseCharacterUpWidget : Component
{
    const float FadeTime = 0.25f;
    const float ColumnWidth = 390;
    const float FoldedAngle = 15;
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

    /// <summary>The present step, the next, and the one after it, which waits out of sight.</summary>
    [Authored("columns")]
    List<RectTransform> _statObjectTransforms = [];

    /// <summary>The wings at the right, from the bottom up.</summary>
    [Authored("rightWings")]
    List<CanvasGroup> _rightWings = [];

    [Authored("leftWings")]
    List<CanvasGroup> _leftWings = [];
    float wingAnimTime = 0.4f;
    float _swapAnimationTime = 0.5f;

    Sequence _animationSequence;

    /// <summary>
    /// Puts everything in its place, also after a show that was left half done when the hero slid away.
    /// </summary>
    public virtual void ResetPositions()
    {
        ResetPanels();
        ResetColumns();
        _canvasGroupStatsMax.Alpha = 1;
        _canvasGroupNext.Alpha = 1;
        _canvasGroupCurrent.Alpha = 1;
        SetWingsEnableStatus(true);
    }

    /// <summary>Which of the two panels is seen is then left to the data.</summary>
    public void ResetPanels()
    {
        _maxRarityTransform.LocalScale = Vector3.One;
        _nonMaxRarityTransform.LocalScale = Vector3.One;
    }

    public virtual void SetAdditionalButtonsInteractableStatus(bool isInteractable) { }

    public virtual void ContextUpdated() => SetAdditionalButtonsInteractableStatus(true);

    public virtual void PlayFirstPhaseUpgradeAnimation(Action onAnimationComplete)
    {
        var sequence = Begin(onAnimationComplete);
        _upgradeButton.Interactable = false;
        SetAdditionalButtonsInteractableStatus(false);
        FadeValues(sequence, 0);
        foreach (var (place, column) in _statObjectTransforms.Index())
            sequence.Insert(FadeTime, column.SlideXTo(ColumnX(place - 1), FadeTime, Ease.OutCubic));
    }

    public virtual void PlaySecondPhaseUpgradeAnimation()
    {
        FadeValues(Begin(null), 1);
        ResetColumns();
    }

    public void PlaySwapAnimation(Action onAnimationComplete)
    {
        var sequence = Begin(onAnimationComplete);
        SetWingsEnableStatus(false);
        _maxRarityTransform.LocalScale = Vector3.Zero;
        _maxRarityTransform.Object.SetActive(true);
        _canvasGroupStatsMax.Alpha = 0;
        sequence
            .Insert(0, _nonMaxRarityTransform.ScaleTo(0, _swapAnimationTime, Ease.OutCubic))
            .Insert(0, _maxRarityTransform.ScaleTo(1, _swapAnimationTime, Ease.OutCubic));
    }

    public void PlaySwapAnimationSecond()
    {
        var sequence = Begin(null).Insert(0, _canvasGroupStatsMax.FadeTo(1, FadeTime));
        foreach (var (height, wing) in _rightWings.Index().Concat(_leftWings.Index()))
            sequence
                .Insert(height * WingDelay, wing.Transform.TurnTo(Vector3.Zero, wingAnimTime, Ease.OutCubic))
                .Insert(height * WingDelay, wing.FadeTo(1, wingAnimTime, Ease.OutCubic));
    }

    /// <param name="onEnd">Is also called when the next phase cuts this one short.</param>
    Sequence Begin(Action onEnd)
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
        SetWings(_rightWings, isEnabled ? 0 : FoldedAngle);
        SetWings(_leftWings, isEnabled ? 0 : -FoldedAngle);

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
