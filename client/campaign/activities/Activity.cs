namespace Korvo.Game.Player;

using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;

/// <summary>A game mode, shown as a card on the screen of activities.</summary>
public class Activity : IComparable<Activity>
{
    public virtual int SortOrder => 0;

    [IsKey]
    public virtual string ActivityType { get; }
    public virtual string ActivityNameLocal { get; set; }
    public virtual string Description { get; set; }
    public virtual string Image { get; set; }

    /// <summary>An image with several layers, shown instead of <see cref="Image"/>.</summary>
    [Unused]
    public virtual ContentReference Parallax { get; set; }
    public virtual ActivityState State { get; set; }

    [Unused]
    public string OpenDate { get; set; }

    /// <summary>The name of the mission that the player has to win first; empty if there is none.</summary>
    protected static string GetRequiredMissionName(List<ShortItemDto> requirements, CampaignStorage campaigns) =>
        campaigns.FindMissionByName(requirements.Find(needed => needed.Type == ItemType.MISSION)?.Id)?.Name ?? "";

    public virtual int CompareTo(Activity other) => SortOrder.CompareTo(other.SortOrder);
}

public enum ActivityState
{
    Standart = 0,
    Locked = 1,
    Event = 2,
}
