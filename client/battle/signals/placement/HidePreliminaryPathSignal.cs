namespace Korvo.Battle.Messenger;

/// <summary>Asks to hide the path that <see cref="ShowPreliminaryPathSignal"/> has shown.</summary>
public sealed class HidePreliminaryPathSignal : IBattleSignal;
