namespace Korvo.MiniGame;

/// <summary>Which stages the forging of an item has.</summary>
public sealed class MiniGameStatesTemplateConfig;
