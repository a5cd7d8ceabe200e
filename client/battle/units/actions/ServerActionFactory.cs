namespace Korvo.Battle.BattleUnit.Actions;

using Korvo.Engine;

/// <summary>Creates the actions of a unit, with its services.</summary>
public sealed class ServerActionFactory(Container container)
{
    public TAction Create<TAction>()
        where TAction : IBattleUnitAction => container.Create<TAction>();
}
