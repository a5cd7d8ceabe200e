namespace Korvo.Battle.Messenger;

/// <summary>The services of the battle's UI exist, so units can be created.</summary>
public sealed class BattleUiInitializedSignal : IBattleSignal;
