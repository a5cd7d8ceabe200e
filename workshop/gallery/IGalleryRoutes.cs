namespace Korvo.Workshop;

/// <summary>
/// The ways to those nodes of a subsystem that need more than a message, such as something chosen before.
/// </summary>
interface IGalleryRoutes
{
    /// <summary>By the name of the node; each starts in the town of the late game.</summary>
    Dictionary<string, Action<Driver>> Routes { get; }

    /// <summary>From the few nodes that are meant not to be left by Back.</summary>
    Dictionary<string, Action<Driver>> ExitRoutes => [];
}
