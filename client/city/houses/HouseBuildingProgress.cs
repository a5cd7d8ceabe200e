/*
 * Computes the upgrade's progress from the house's start and end times at each read, storing none.
 */
namespace Korvo.Game.CityScene;

using Korvo.Game.Player;
using Korvo.Tasks;
using Korvo.Tools;

/// <summary>The progress of a building's upgrade, from 0 to 1.</summary>
public sealed class HouseBuildingProgress(CityHouse house) : IProgress
{
    public string Subtype => house.ID;

    public float Progress
    {
        get
        {
            if (house.UpgradeTimeEnd.Value <= house.UpgradeTimeStart)
                return house.UpgradeTimeEnd.HasValue ? 1 : 0;
            // A past start gives negative seconds, hence the minus: 30 of 120 seconds passed gives
            // 0.25.
            float passed = -TimeTools.GetSecondsUntil(TimeTools.GetLocalTime(house.UpgradeTimeStart));
            return Math.Clamp(passed / (house.UpgradeTimeEnd.Value - house.UpgradeTimeStart), 0, 1);
        }
    }
}
