namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A worker's slot that pops up when a new worker arrives in it.</summary>
public sealed class WorkerBounceComponent : Component
{
    const float HalfTime = 0.25f;

    /// <summary>The target of the portrait that flies to this slot.</summary>
    [Authored]
    public RectTransform FlyTargetTransform;

    [Authored("content")]
    RectTransform _contentTransform;

    [Authored("filled")]
    SceneObject _filledWorkerIcon;

    [Authored("new")]
    SceneObject _newWorkerIcon;
    Sequence _animationSequence;

    protected override void OnEnabled() => _newWorkerIcon.SetActive(false);

    protected override void Destroyed() => _animationSequence?.Kill();

    [Unused]
    public void HideFilledIcon() => _filledWorkerIcon.SetActive(false);

    public void PlayBounceAnimation()
    {
        _animationSequence?.Kill();
        _contentTransform.LocalScale = default;
        _newWorkerIcon.SetActive(true);
        _animationSequence = new Sequence()
            .Unscaled()
            .OnEnd(() => _animationSequence = null)
            .Append(_contentTransform.ScaleTo(1.3f, HalfTime, Ease.OutSine))
            .Append(_contentTransform.ScaleTo(1, HalfTime, Ease.OutSine));
    }
}
