/*
 * Kinds of side notification; CraftSideNotificationWidget tells IncreasedCount from
 * IncreasedRarity by it.
 */
namespace Korvo.UI;

public enum CraftNotificationType
{
    IncreasedCount = 0,
    IncreasedRarity = 1,
    Mastering = 2,
    GrindDoubleReward = 3,
}
