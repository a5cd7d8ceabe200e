namespace Korvo.Battle.Messenger;

/// <summary>What all signals of the <see cref="BattleMessenger"/> implement.</summary>
public interface IBattleSignal;
