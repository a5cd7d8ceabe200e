namespace Korvo.Game.Achievements;

/// <summary>The player's achievements.</summary>
public sealed class AchievementsStorage;
