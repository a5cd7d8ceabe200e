namespace Korvo.Battle.Messenger;

/// <summary>The services of the battle's interface exist, so units can be made.</summary>
public sealed class BattleUiInitializedSignal : IBattleSignal;
