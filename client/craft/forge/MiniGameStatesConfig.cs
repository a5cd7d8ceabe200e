namespace Korvo.MiniGame;

/// <summary>The texts of the stages of forging.</summary>
public sealed class MiniGameStatesConfig;
