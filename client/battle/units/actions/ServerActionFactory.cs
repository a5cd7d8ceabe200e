namespace Korvo.Battle.BattleUnit.Actions;

using Korvo.Engine;

/// <summary>Makes new actions, with the services of one fighter.</summary>
public sealed class ServerActionFactory(Container container)
{
    public TAction Create<TAction>()
        where TAction : IBattleUnitAction => container.Create<TAction>();
}
