namespace Korvo.MiniGame.GameScripts;

using Korvo.Core;

/// <summary>The player has collected a forged item. Tutorial scripts wait for this.</summary>
[Unused]
public sealed class MiniGameRewardCollectedSignal : IGameSignal;
