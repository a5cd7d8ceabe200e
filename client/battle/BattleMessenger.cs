namespace Korvo.Battle.Messenger;

using Korvo.Core;

/// <summary>The message bus of one battle.</summary>
public sealed class BattleMessenger : Messenger<IBattleSignal>;
