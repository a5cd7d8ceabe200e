namespace Korvo.Battle.BattleUnit.Messenger;

/// <summary>What all signals of the <see cref="UnitMessenger"/> implement.</summary>
public interface IUnitSignal;
