namespace Korvo.Workshop;

/// <summary>Opens those windows of a subsystem that need more than a message, such as a selected item.</summary>
interface IGalleryRoutes
{
    /// <summary>The routes by the name of their node. Each starts in the town of the late game.</summary>
    Dictionary<string, Action<Driver>> Routes { get; }

    /// <summary>How to leave the few nodes that the back button does not close.</summary>
    Dictionary<string, Action<Driver>> ExitRoutes => [];
}
