namespace Korvo.Workshop;

/// <summary>
/// The result of ./drive gallery: pictures of all windows in one language, and a list of the texts to correct.
/// </summary>
public sealed class GalleryReport(string language, TextWriter output)
{
    const int MaxListedWindows = 4;

    /// <summary>
    /// The window sizes to check. The last one must be wide, because the route to the next window starts in it and
    /// needs all buttons.
    /// </summary>
    static readonly (int Width, int Height)[] WindowSizes = [(480, 720), (1280, 720), (1024, 768)];

    readonly List<(Flaw Flaw, string Node, string Size)> _flaws = [];
    readonly List<string> _failures = [];

    /// <returns>True if there is nothing to correct.</returns>
    public bool Run(Driver driver)
    {
        string folder = Path.Combine("gallery", language);
        string[] nodes = Gallery.Nodes;
        foreach (string node in nodes)
            try
            {
                Gallery.OpenNode(driver, node);
                foreach (var (width, height) in WindowSizes)
                {
                    string size = $"{width}x{height}";
                    var flaws = Gallery.CaptureNode(driver.Resize(width, height), Path.Combine(folder, size), node);
                    _flaws.AddRange(flaws.Select(flaw => (flaw, node, size)));
                }
                driver.ReturnToTown();
            }
            catch (PlayException e)
            {
                _failures.Add($"{node}: {e.Message.Split('\n')[0]}");
                driver.ReturnToTown();
            }

        string list = ListFlaws();
        string pictures = Path.Combine(driver.PictureFolder, folder);
        File.WriteAllText(Path.Combine(pictures, "flaws.txt"), list);
        output.Write(list);
        output.WriteLine($"{nodes.Length} windows. The screenshots and this list (flaws.txt) are in {pictures}");
        return list == "";
    }

    /// <summary>Lists each text once, with its place in content/texts and the windows where it does not fit.</summary>
    string ListFlaws()
    {
        var list = new StringWriter { NewLine = "\n" };
        foreach (var text in _flaws.GroupBy(found => found.Flaw.Text ?? found.Flaw.Place))
        {
            list.WriteLine(DescribeSource(text.First().Flaw));
            foreach (var fault in text.GroupBy(found => found.Flaw.Problem))
                list.WriteLine($"    {fault.Key}: {DescribeWindows(fault.Select(found => (found.Node, found.Size)))}");
        }
        foreach (string trouble in _failures)
            list.WriteLine($"Could not open {trouble}");
        return list.ToString();
    }

    /// <summary>
    /// Names only the first few windows, because some elements are part of many. If a window has the problem only at
    /// some sizes, names one of them.
    /// </summary>
    static string DescribeWindows(IEnumerable<(string Node, string Size)> places)
    {
        var sizesByNode = places.Distinct().ToLookup(place => place.Node, place => place.Size);
        string[] windows = [.. sizesByNode.Select(sizes => DescribeWindow(sizes.Key, [.. sizes]))];
        string rest = windows.Length > MaxListedWindows ? $" and {windows.Length - MaxListedWindows} more" : "";
        return string.Join(", ", windows.Take(MaxListedWindows)) + rest;
    }

    static string DescribeWindow(string node, string[] sizes)
    {
        bool isInAllSizes = sizes.Length == WindowSizes.Length;
        return isInAllSizes ? node : $"{node} at {sizes[0]}";
    }

    string DescribeSource(Flaw flaw)
    {
        if (flaw.Text == null)
            return flaw.Place;
        string[] keys = TextIndex.ForLanguage(language).FindKeys(flaw.Text);
        string text = $"\"{Screen.RemoveTags(flaw.Text)}\"";
        return keys is [] ? $"{flaw.Place}: {text}" : $"{string.Join(", ", keys.Select(DescribeTextLine))}: {text}";
    }

    /// <summary>The file and line of a text. Without a translation, those of the English text.</summary>
    string DescribeTextLine(string key)
    {
        string texts = Path.Combine(ContentBuilder.Program.FindContentFolder(), "texts");
        string[] folders = [Path.Combine(texts, language), Path.Combine(texts, "en")];
        foreach (string folder in folders.Where(Directory.Exists))
        foreach (string file in Directory.GetFiles(folder, "*.txt", SearchOption.AllDirectories))
        {
            int line = Array.FindIndex(File.ReadAllLines(file), line => line.Split('=')[0].Trim() == key);
            if (line >= 0)
                return $"{Path.GetRelativePath(texts, file)}:{line + 1} {key}";
        }
        return key;
    }
}
