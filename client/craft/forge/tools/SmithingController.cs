namespace Korvo.MiniGame;

using Korvo.Engine;

/// <summary>Animates the bar while it is forged, so that each hit flattens it gradually.</summary>
public sealed class SmithingController : Component
{
    const string _progressHit = "progress_hit";
    const string _progressIdle = "progress_idle";
    const string _hit = "hit";
    const string _hit100 = "hit_100";
    const float IdleDelay = 0.1f;

    [Authored]
    Animator _animator;

    /// <summary>The point where the tongs hold the forged item.</summary>
    [Authored]
    public Transform TongsRoot;

    [Unused]
    [Optional]
    public Transform ItemRoot;

    /// <summary>The shape of the bar, from 0 for a thick one to 100 for a flat one. The animation sets it.</summary>
    public float MorphProgress { get; set; }
    float _oldProgress;
    DraggedItem _currentItem;

    public void SetItem(DraggedItem item)
    {
        _currentItem = item;
        float flatness = item.ForgingProgressPointless;
        SetProgress(flatness);
        MorphProgress = flatness * 100; // until the animation changes it
    }

    public void AnimHit(float newProgress)
    {
        bool isAlreadyFlat = _oldProgress.IsNear(1);
        if (isAlreadyFlat)
        {
            _animator.SetTrigger(_hit100);
            return;
        }

        _animator.SetTrigger(_hit);
        _animator.SetFloat(_progressHit, newProgress);

        // The animation begins with the old shape, until the hammer lands. No other item can arrive before that.
        Clock.After(IdleDelay, () => _animator.SetFloat(_progressIdle, newProgress), this);
        _oldProgress = newProgress;
    }

    public void SetProgress(float progress)
    {
        _animator.SetFloat(_progressHit, progress);
        _animator.SetFloat(_progressIdle, progress);
        _oldProgress = progress;
    }

    public void Reset()
    {
        _currentItem = null;
        SetProgress(0);
        MorphProgress = 0;
    }

    protected override void Frame()
    {
        if (_currentItem)
            _currentItem.SetBarBlendShapeProgress(MorphProgress);
    }
}
