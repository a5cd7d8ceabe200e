namespace Korvo.Game.DTO;

/// <summary>Tells who the opponent of a rated battle is, and when it starts.</summary>
public sealed class RatingBattleInviteNotificationDTO
{
    public string EnemyName;
    public float EnemyLvl;
    public int EnemyPower;
    public double EnemyRating;
    public string EnemyTier;
    public string NotificationTime;
    public int TimeToStart;
    public int EnemyId;
}
