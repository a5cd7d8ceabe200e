namespace Korvo.Game.Player;

/// <summary>The ways to play that the screen of activities offers.</summary>
public sealed class ActivityStorage;
