namespace Korvo.Battle.Messenger;

using Korvo.Core;

/// <summary>
/// The message bus of one battle. It ends together with the services of the battle, so they do not have to unsubscribe.
/// </summary>
public sealed class BattleMessenger : Messenger<IBattleSignal>;
