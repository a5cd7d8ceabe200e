namespace Korvo.Workshop;

using Korvo.UI;

/// <summary>
/// Visits every screen and popup of the navigation graph, saves its picture, and says what is wrong with it.
/// </summary>
public static class Gallery
{
    static readonly Dictionary<string, Action<Driver>> Ways = Subsystems
        .All<IGalleryWays>()
        .SelectMany(ways => ways.Ways)
        .ToDictionary();
    internal static readonly Dictionary<string, Action<Driver>> WaysOut = Subsystems
        .All<IGalleryWays>()
        .SelectMany(ways => ways.WaysOut)
        .ToDictionary();

    /// <summary>The nodes that have something to show.</summary>
    public static string[] Nodes =>
        [
            .. Sight
                .Graph.Nodes.OfType<KorvoUIScreenNode>()
                .Where(node => node.UsedViews.Count > 0)
                .Select(node => node.Name),
        ];

    /// <summary>The nodes that open at once when their message is sent, from anywhere and without any preparation.</summary>
    public static string[] OpenNodes =>
        [
            .. Nodes.Where(node =>
                !Ways.ContainsKey(node) && Sight.Graph.Portals.Exists(portal => portal.Target.Name == node)
            ),
        ];

    /// <summary>
    /// Goes from the town to a node: by its own way if it has one, else by the message that leads there from anywhere.
    /// </summary>
    public static void Open(Driver driver, string node)
    {
        if (!Nodes.Contains(node))
            throw new PlayException($"There is no screen \"{node}\"; there are {string.Join(", ", Nodes)}.");
        driver.GoHome();
        if (Ways.TryGetValue(node, out var way))
            way(driver);
        else if (node != Driver.Town && Sight.Graph.Portals.Find(portal => portal.Target.Name == node) is { } portal)
            driver.Send(portal.Name);
        driver.Rest();
        if (Sight.Node != node)
            throw new PlayException(
                $"The way to {node} ends at {Sight.Node}; give it one in workshop/gallery.",
                Sight.Describe()
            );
    }

    /// <returns>The flaws of all nodes. One that cannot be entered or left ends the visit.</returns>
    public static List<string> Visit(Driver driver, string folder)
    {
        var flaws = new List<string>();
        foreach (string node in Nodes)
        {
            Open(driver, node);
            flaws.AddRange(Look(driver, folder, node).Select(flaw => $"{node}: {flaw}"));
            driver.GoHome();
        }
        return flaws;
    }

    /// <summary>Takes the picture of a node that is open, once all has come to rest there.</summary>
    internal static Flaw[] Look(Driver driver, string folder, string node)
    {
        driver.Wait(2).Picture(Path.Combine(folder, node));
        return [.. Sight.Flaws(), .. Sight.Covered()];
    }
}
