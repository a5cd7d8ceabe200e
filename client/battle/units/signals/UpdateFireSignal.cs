namespace Korvo.Battle.Messenger;

/// <summary>An attack has landed.</summary>
public sealed class UpdateFireSignal(AttackContainer attackContainer) : IBattleSignal
{
    public readonly AttackContainer AttackContainer = attackContainer;
}
