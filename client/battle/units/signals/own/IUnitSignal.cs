namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>Implemented by all signals of the <see cref="UnitMessenger"/>.</summary>
public interface IUnitSignal;
