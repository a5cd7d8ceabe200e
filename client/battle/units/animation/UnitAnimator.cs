namespace Korvo.Battle.BattleUnit;

using Korvo.Const;
using Korvo.Engine;

/// <summary>
/// Controls all animators of a model together. Commands are queued until the first one, that of the body, is ready.
/// </summary>
public class UnitAnimator : Component, IInitializable, IDisposable
{
    [Authored, Optional]
    Animator _defaultAnimator;

    /// <summary>Whether the idle animation starts at a random point, so that units do not move in step.</summary>
    [Authored]
    bool _isNeedUpdateIdleOffset;

    readonly List<Animator> _animators = [];
    readonly Queue<Action<Animator>> _animatorCommands = [];
    float _idleOffset;
    bool _waldOfssetUpdated;

    [Unused]
    public Animator MainAnimator => _defaultAnimator;

    public bool IsAnimatorReady => _animators is [{ IsReady: true }, ..];

    [Inject]
    public void Construct(Animator[] animators) => _animators.AddRange(animators.Except(_animators));

    public virtual void Initialize() { }

    /// <summary>
    /// Removes all animators. For the next unit in this body, <see cref="Construct"/> adds its own. The point at which
    /// the walk starts is not chosen again.
    /// </summary>
    public virtual void Dispose()
    {
        _animatorCommands.Clear();
        _animators.Clear();
    }

    public void AddAnimator(Animator animator) => _animators.Add(animator);

    /// <summary>Sets a trigger and resets all others.</summary>
    public void SetTrigger(string state) =>
        CheckAnimatorAndDo(animator =>
        {
            animator.ResetTriggers();
            animator.SetTrigger(state);
        });

    public void RemoveTrigger(string state) => CheckAnimatorAndDo(animator => animator.ResetTrigger(state));

    public void UpdateWalkSpeed(float newValue) => SetFloat(AnimationConst.SPEED_WALK, newValue);

    public void UpdatePushSpeed(float newValue) => SetFloat(AnimationConst.SPEED_PUSH, newValue);

    public void UpdateAttackSpeed(float attackSpeed) => SetFloat(AnimationConst.SPEED_ATTACK, attackSpeed);

    public void UpdateIdleOffset(float newValue) => SetFloat(AnimationConst.IDLE_OFFSET, newValue);

    /// <summary>
    /// Chooses a random point at which the walk animation starts. Only the animator of the body has such points.
    /// Further calls do not change it.
    /// </summary>
    public void UpdateWalkOffsetIfNeed() =>
        CheckAnimatorAndDo(animator =>
        {
            if (_waldOfssetUpdated)
                return;

            var offsets = animator.Behaviours.OfType<WalkOffsetInfo>().FirstOrDefault()?.Offsets;
            if (offsets == null || offsets.Count == 0)
                return;

            animator.SetFloat(AnimationConst.WALK_OFFSET, offsets[Tools.Random.Range(0, offsets.Count)]);
            _waldOfssetUpdated = true;
        });

    protected override void Created()
    {
        if (_defaultAnimator && !_animators.Contains(_defaultAnimator))
            AddAnimator(_defaultAnimator);
        if (_isNeedUpdateIdleOffset)
            _idleOffset = Tools.Random.Range(0f, 1f);
    }

    protected override void OnEnabled()
    {
        if (_isNeedUpdateIdleOffset)
            UpdateIdleOffset(_idleOffset);
    }

    protected override void Frame()
    {
        while (IsAnimatorReady && _animatorCommands.TryDequeue(out var command))
        {
            foreach (var animator in _animators)
            {
                if (animator)
                    command(animator);
            }
        }
    }

    protected void CheckAnimatorAndDo(Action<Animator> command)
    {
        _animatorCommands.Enqueue(command);
        Frame(); // If the animators are ready, the command runs at once.
    }

    void SetFloat(string name, float value) => CheckAnimatorAndDo(animator => animator.SetFloat(name, value));
}
