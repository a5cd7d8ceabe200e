namespace Korvo.MiniGame.GameScripts;

using Korvo.Core;

/// <summary>For scripted flows that wait for a forged piece.</summary>
[Unused]
public sealed class MiniGameRewardCollectedSignal : IGameSignal;
