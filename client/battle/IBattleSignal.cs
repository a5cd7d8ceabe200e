namespace Korvo.Battle.Messenger;

/// <summary>Implemented by all signals of the <see cref="BattleMessenger"/>.</summary>
public interface IBattleSignal;
