namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>Marks a state of an animator as an attack. Its speed is adapted to the server when it begins.</summary>
public sealed class AnimatorAttackState : StateBehaviour
{
    /// <summary>Raised when the state begins, with the length of its clip.</summary>
    public event Action<Animator, float> OnStateEnterEvent;

    public override void OnEnter(Animator animator) => OnStateEnterEvent?.Invoke(animator, State.Clip.Length);
}
