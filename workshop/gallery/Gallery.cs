namespace Korvo.Workshop;

using Korvo.UI;

/// <summary>
/// Opens every screen and popup of the navigation graph, saves a picture of it, and reports its flaws.
/// </summary>
public static class Gallery
{
    static readonly Dictionary<string, Action<Driver>> Routes = Subsystems
        .CreateImplementations<IGalleryRoutes>()
        .SelectMany(subsystem => subsystem.Routes)
        .ToDictionary();
    internal static readonly Dictionary<string, Action<Driver>> ExitRoutes = Subsystems
        .CreateImplementations<IGalleryRoutes>()
        .SelectMany(subsystem => subsystem.ExitRoutes)
        .ToDictionary();

    /// <summary>The nodes that show at least one window.</summary>
    public static string[] Nodes =>
        [
            .. Screen
                .Graph.Nodes.OfType<KorvoUIScreenNode>()
                .Where(node => node.UsedViews.Count > 0)
                .Select(node => node.Name),
        ];

    /// <summary>The nodes that a single message opens from anywhere, without any preparation.</summary>
    public static string[] DirectNodes =>
        [
            .. Nodes.Where(node =>
                !Routes.ContainsKey(node) && Screen.Graph.Portals.Exists(portal => portal.Target.Name == node)
            ),
        ];

    /// <summary>
    /// Opens a node from the town: by its route if it has one, or else by the message that opens it from anywhere.
    /// </summary>
    public static void OpenNode(Driver driver, string node)
    {
        if (!Nodes.Contains(node))
            throw new PlayException($"There is no screen \"{node}\". Use one of {string.Join(", ", Nodes)}.");

        driver.ReturnToTown();
        if (Routes.TryGetValue(node, out var route))
            route(driver);
        else if (
            node != Driver.TownNode
            && Screen.Graph.Portals.Find(portal => portal.Target.Name == node) is { } portal
        )
            driver.SendUiMessage(portal.Name);
        driver.WaitForIdle();

        if (Screen.CurrentNode != node)
            throw new PlayException(
                $"Opening {node} led to {Screen.CurrentNode}. Add a route for it in workshop/gallery.",
                Screen.Describe()
            );
    }

    /// <returns>The flaws of all nodes. A node that cannot be opened or left throws an exception.</returns>
    public static List<string> CaptureAllNodes(Driver driver, string folder)
    {
        var flaws = new List<string>();
        foreach (string node in Nodes)
        {
            OpenNode(driver, node);
            flaws.AddRange(CaptureNode(driver, folder, node).Select(flaw => $"{node}: {flaw}"));
            driver.ReturnToTown();
        }
        return flaws;
    }

    /// <summary>Waits for the animations of the open node, saves a picture of it, and returns its flaws.</summary>
    internal static Flaw[] CaptureNode(Driver driver, string folder, string node)
    {
        driver.Wait(2).SaveScreenshot(Path.Combine(folder, node));
        return [.. Screen.FindFlaws(), .. Screen.FindCoveredElements()];
    }
}
