/*
 * Names each kind of mission by a string constant, which the compiler copies into the code that
 * uses it, so after changing a value every assembly that refers to it must be rebuilt.
 */
namespace Korvo.Const;

/// <summary>Ids of the mission types.</summary>
public static class MissionTypes
{
    public const string PVE = "pve_mission";
    /// <summary>
    /// Begins with the whole of PVE, so only a comparison of full strings tells the two apart; the
    /// event and daily pairs work alike.
    /// </summary>
    public const string PVE_BOSS = "pve_mission_boss";
    public const string GRIND = "pve_grind";
    public const string RAID = "pve_raid";
    public const string EVENT_MISSION = "event_mission";
    public const string EVENT_MISSION_BOSS = "event_mission_boss";
    public const string DAILY_MISSION = "daily_mission";
    public const string DAILY_MISSION_BOSS = "daily_mission_boss";
    public const string SMALL_QUEST_MISSION = "small_quest";
    public const string LABYRINTH_MISSION = "labyrinth_mission";
    public const string DAILY_SIDE = "daily_side";
    public const string TUTORIAL = "tutorial";
}
