namespace Korvo.Game.Player;

/// <summary>Provides some of the cards on the screen of activities.</summary>
public interface IActivitySource
{
    /// <summary>Called by the source when its cards have changed.</summary>
    Action OnSourceUpdated { get; set; }

    List<Activity> GetActivities();
}
