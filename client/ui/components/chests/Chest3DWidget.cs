namespace Korvo.UI;

using Korvo.Audio;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;

/// <summary>A 3D chest. It grows when it appears, opens with a sound, and shrinks when it disappears.</summary>
public sealed class Chest3DWidget : Component
{
    const float ScaleTime = 0.25f;

    [Authored("player")]
    ClipPlayer _animator;

    [Authored("opens")]
    string _openAnimationState;

    [Authored("closes")]
    string _closeAnimationState;

    [Authored("seconds")]
    float _openSeconds;

    [Authored("sound")]
    EventReference _openSound;

    [Authored("sparks")]
    ParticleSystem _sparks;

    /// <summary>For <see cref="TestChest"/>.</summary>
    float _closeSeconds = 5;

    GameMessenger _gameMessenger;
    Tween _animationSequence;
    AudioEventInstanceWrapper _audioEventInstance;

    [Inject]
    void Construct(GameMessenger gameMessenger) => _gameMessenger = gameMessenger;

    protected override void Created() => Transform.LocalScale = default;

    protected override void OnDisabled() => _audioEventInstance?.StopIfPlaying(immediate: false);

    protected override void Destroyed() => _animationSequence?.Kill();

    [Unused]
    public bool IsAnimationInProcess() => _animationSequence != null;

    public void ShowChest()
    {
        _animator.Stop();
        _animator.Sample(_openAnimationState, 0);
        _sparks.Stop(clear: true);
        Transform.LocalScale = default;
        ScaleTo(1);
    }

    public void HideChest() => ScaleTo(0);

    /// <summary>Opens the chest.</summary>
    /// <returns>Cancels <paramref name="onComplete"/> when it is disposed.</returns>
    public IDisposable PlayChest(Action onComplete)
    {
        _animator.Play(_openAnimationState);
        var playSound = new PlayAudioEventSignal(_openSound, out _audioEventInstance);
        _gameMessenger.RaiseEvent(playSound);
        return Clock.After(_openSeconds, () => onComplete?.Invoke(), this, unscaled: true);
    }

    /// <summary>Closes the lid after a few seconds, for developers who test the model of a chest.</summary>
    [Unused]
    public void TestChest() =>
        Clock.After(_closeSeconds, () => _animator.Play(_closeAnimationState), this, unscaled: true);

    /// <summary>The animation clip calls this when the lid opens.</summary>
    void Burst() => _sparks.Play();

    void ScaleTo(float scale)
    {
        _animationSequence?.Kill();
        _animationSequence = Transform
            .ScaleTo(scale, ScaleTime, Ease.OutSine)
            .Unscaled()
            .OnEnd(() => _animationSequence = null);
    }
}
