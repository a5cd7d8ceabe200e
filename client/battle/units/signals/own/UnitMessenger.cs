namespace Korvo.Battle.BattleUnit.Messenger;

using Korvo.Core;

/// <summary>The message bus of one unit in a battle.</summary>
public sealed class UnitMessenger : Messenger<IUnitSignal>;
