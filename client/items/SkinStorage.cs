namespace Korvo.Game.Skins;

/// <summary>The looks that the player can give to his equipment.</summary>
public sealed class SkinStorage;
