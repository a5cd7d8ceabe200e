namespace Korvo.MiniGame.GameScripts;

using Korvo.Core;

/// <summary>For scripts that wait until a forged item was collected.</summary>
[Unused]
public sealed class MiniGameRewardCollectedSignal : IGameSignal;
