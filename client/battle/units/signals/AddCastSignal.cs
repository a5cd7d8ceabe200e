namespace Korvo.Battle.Messenger;

/// <summary>An attack or an ability has begun.</summary>
public sealed class AddCastSignal(AttackContainer attackContainer) : IBattleSignal
{
    public readonly AttackContainer AttackContainer = attackContainer;
}
