namespace Korvo.CityTraffic;

using Korvo.Engine;

/// <summary>
/// Plays the walking and standing animations of a unit, and its custom animations some time after them. While the model
/// is loading, only the walking or standing animation is remembered.
/// </summary>
public sealed class TrafficAnimController(CustomAnim[] anims)
{
    readonly CustomAnim _customIdleAnim = anims?.FirstOrDefault(anim => anim.Type == CustomAnimType.Idle);
    readonly CustomAnim _customWalkAnim = anims?.FirstOrDefault(anim => anim.Type == CustomAnimType.Walk);
    Animator _animator;
    string _currentAnimationTriggerName;
    bool _initiated;
    IDisposable _customAnimTimer;

    /// <summary>Sets the animator of a new model. <see cref="Init"/> must follow when it has its animations.</summary>
    public void SetAnimator(Animator animator)
    {
        _animator = animator;
        _initiated = false;
    }

    public void Init(float speed)
    {
        _initiated = true;
        SetSpeed(speed);
        _animator.Advance(0); // Enters the first state.
        if (_currentAnimationTriggerName != null)
            _animator.SetTrigger(_currentAnimationTriggerName);
    }

    public void SetWalk() => SetTrigger("Walk", _customWalkAnim);

    public void SetIdle() => SetTrigger("Idle", _customIdleAnim);

    public void SetSpeed(float value)
    {
        if (_animator)
            _animator.Speed = value;
    }

    void SetTrigger(string name, CustomAnim customAnim)
    {
        _currentAnimationTriggerName = name;
        if (!_initiated || !_animator)
            return;

        _customAnimTimer?.Dispose();
        _animator.SetTrigger(name);
        if (customAnim != null)
            _customAnimTimer = Clock.After(
                customAnim.StartDelay.RandomValue,
                () => _animator.SetTrigger(customAnim.Trigger),
                _animator
            );
    }
}
