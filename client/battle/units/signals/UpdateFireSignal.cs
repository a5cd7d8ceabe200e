/*
 * Carries the same type of container as AddCastSignal, which marks an attack's beginning.
 */
namespace Korvo.Battle.Messenger;

/// <summary>An attack has hit.</summary>
public sealed class UpdateFireSignal(AttackContainer attackContainer) : IBattleSignal
{
    public readonly AttackContainer AttackContainer = attackContainer;
}
