/*
 * Builds a navigation graph from text in two passes. Read first has Add go through each file line
 * by line: unindented lines create nodes, indented ones set values on the current node or are put
 * aside as routes. Only when the nodes of all files exist does Connect turn the routes into links,
 * so a route may lead to a node further down or in a later file. A FormatException thrown for one
 * line becomes a problem with its line number, and reading goes on.
 */
namespace Korvo.Engine;

/// <summary>
/// Parses a navigation graph. The format is described in content/graphs/README.md, and the game defines the kinds of
/// nodes. Errors are collected in <see cref="Problems"/>, and the rest of the graph still works.
/// </summary>
public sealed class GraphReader(IReadOnlyDictionary<string, Func<Node>> kinds)
{
    const string Anywhere = "anywhere";
    const string After = "after ";

    /// <summary>
    /// A route as it was written, with names that are still to be looked up. From is a node's name
    /// or "anywhere". Event is null for a timed route, and Seconds is 0 for one that waits for an
    /// event.
    /// </summary>
    sealed record Way(string From, string Event, float Seconds, string To, string File, int Line);

    readonly List<TemplateProblem> _problems = [];
    readonly List<Way> _ways = [];
    /// <summary>
    /// The file that problems and read values are reported for. Connect sets it again for each
    /// route, because by then Add has moved on to the last file.
    /// </summary>
    string _file;
    NavGraph _graph;

    public IReadOnlyList<TemplateProblem> Problems => _problems;

    /// <summary>Called for each value and for the event of each route, so that the content can be checked.</summary>
    public Action<AuthoredValue> ValueRead { get; init; }

    public NavGraph Read(string file, string text) => Read([(file, text)]);

    /// <summary>Creates one graph from several files. Routes can lead to nodes in other files.</summary>
    public NavGraph Read(IEnumerable<(string File, string Text)> files)
    {
        _graph = new();
        foreach (var (file, text) in files)
            Add(file, text);
        foreach (var way in _ways)
            Connect(way);
        if (_graph.Nodes.Count == 0)
            Problem(1, "The graph has no nodes.");
        return _graph;
    }

    void Add(string file, string text)
    {
        _file = file;
        string at = null; // The node that the indented lines belong to.
        int number = 0;
        foreach (string raw in text.Split('\n'))
        {
            number++;
            int comment = raw.IndexOf("//", StringComparison.Ordinal);
            string line = (comment < 0 ? raw : raw[..comment]).TrimEnd();
            if (line == "")
                continue;
            try
            {
                if (!char.IsWhiteSpace(line[0]))
                    at = line == Anywhere ? Anywhere : AddNode(line).Name;
                else if (at == null)
                    throw new FormatException("This line belongs to no node.");
                else if (line.Split('>', StringSplitOptions.TrimEntries) is [var way, var to])
                    _ways.Add(ReadWay(at, way, to, number));
                else if (at == Anywhere)
                    throw new FormatException("Write EVENT > NODE.");
                else
                    Set(_graph.Find(at), line.Trim(), number);
            }
            catch (FormatException e)
            {
                Problem(number, e.Message);
            }
        }
    }

    void Problem(int line, string message) => _problems.Add(new(_file, line, message));

    // Parses "KIND NAME", or "KIND NAME : OTHER" for a node that copies the settings of another one.
    Node AddNode(string line)
    {
        var words = line.Split([' ', ':'], StringSplitOptions.RemoveEmptyEntries);
        bool isLikeAnother = line.Contains(':');
        if (words.Length != (isLikeAnother ? 3 : 2))
            throw new FormatException("Write KIND NAME, or KIND NAME : OTHER.");
        if (!kinds.TryGetValue(words[0], out var make))
            throw new FormatException($"\"{words[0]}\" is no kind of node; there are {string.Join(", ", kinds.Keys)}.");
        var node = make();
        node.Name = words[1];
        node.Graph = _graph;
        if (_graph.Find(node.Name) != null)
            throw new FormatException($"There are two nodes \"{node.Name}\".");
        _graph.Nodes.Add(node);
        // The other node must come earlier, so its own lines have been read by now. Its routes
        // have not been connected yet.
        if (isLikeAnother)
            node.CopyNode(
                _graph.Find(words[2]) ?? throw new FormatException($"There is no node \"{words[2]}\" above.")
            );
        return node;
    }

    void Set(Node node, string line, int number)
    {
        var words = line.Split(' ', 2, StringSplitOptions.TrimEntries);
        var member =
            AuthoredMembers.Of(node.GetType()).Find(words[0])
            ?? throw new FormatException($"A {node.GetType().Name} has no \"{words[0]}\".");
        // Only the first space separates, so "title New game" gives the value "New game". A name
        // alone counts as "yes".
        object value = ValueText.Parse(words.Length == 2 ? words[1] : "yes", member.Type);
        member.Set(node, value);
        ValueRead?.Invoke(new(_file, number, member.Info, value));
    }

    /// <summary>
    /// For example, "after 2.5" becomes a route with a null event and 2.5 seconds; the decimal sign
    /// is a point whatever the system's culture.
    /// </summary>
    Way ReadWay(string from, string way, string to, int line)
    {
        if (!way.StartsWith(After, StringComparison.Ordinal))
            return new(from, way, 0, to, _file, line);
        string time = way[After.Length..];
        bool isTime = float.TryParse(time, System.Globalization.CultureInfo.InvariantCulture, out float seconds);
        if (!isTime || from == Anywhere)
            throw new FormatException($"\"{way}\" is no time; write after SECONDS > NODE, below a node.");
        return new(from, null, seconds, to, _file, line);
    }

    void Connect(Way way)
    {
        _file = way.File;
        if (_graph.Find(way.To) is not { } target)
        {
            Problem(way.Line, $"There is no node \"{way.To}\".");
            return;
        }
        var link = new Connection(way.Event, way.Seconds, target);
        if (way.Event != null)
            ValueRead?.Invoke(
                new(_file, way.Line, typeof(Connection).GetProperty(nameof(Connection.EventName)), way.Event)
            );
        if (way.From != Anywhere)
        {
            var links = _graph.Find(way.From).Links;
            // Timed routes share the null event, so a second one below the same node is reported,
            // too. The duplicate is still added.
            if (links.Exists(l => l.EventName == way.Event))
                Problem(way.Line, $"\"{way.Event ?? After.Trim()}\" has a way already.");
            links.Add(link);
            return;
        }
        if (_graph.Portals.Exists(p => p.Name == way.Event))
            Problem(way.Line, $"\"{way.Event}\" has a way already.");
        // A route from anywhere has no node to start from, so a portal named after its event holds
        // the link.
        var portal = new PortalNode { Name = way.Event, Graph = _graph };
        portal.Links.Add(link);
        _graph.Portals.Add(portal);
    }
}
