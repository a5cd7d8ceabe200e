namespace Korvo.Battle.BattleUnit;

using Korvo.Engine;

/// <summary>Marks a state as an attack, whose speed is fitted to the server's when it begins.</summary>
public sealed class AnimatorAttackState : StateBehaviour
{
    /// <summary>With the length of the clip.</summary>
    public event Action<Animator, float> OnStateEnterEvent;

    public override void OnEnter(Animator animator) => OnStateEnterEvent?.Invoke(animator, State.Clip.Length);
}
