namespace Korvo.MiniGame;

/// <summary>Which piece stands for which item at the forge.</summary>
public sealed class MiniGameItemsConfig;
