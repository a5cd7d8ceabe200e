namespace Korvo.Engine;

/// <summary>
/// Parses a navigation graph. The format is described in content/graphs/README.md, and the game defines the kinds of
/// nodes. Errors are collected in <see cref="Problems"/>, and the rest of the graph still works. A reader creates only
/// one graph.
/// </summary>
public sealed class NavGraphReader(IReadOnlyDictionary<string, Func<Node>> kinds)
{
    const string Anywhere = "anywhere";
    const string After = "after ";

    sealed record Route(string From, string Event, float Seconds, string To, string File, int Line);

    readonly List<TemplateProblem> _problems = [];
    readonly List<Route> _routes = [];
    readonly NavGraph _graph = new();

    /// <summary>The file in which problems are reported.</summary>
    string _file;

    public IReadOnlyList<TemplateProblem> Problems => _problems;

    /// <summary>Called for each value and for the event of each route, so that the content can be checked.</summary>
    public Action<AuthoredValue> OnValueRead { get; init; }

    public NavGraph Read(string file, string text) => Read([(file, text)]);

    /// <summary>Creates one graph from several files. Routes can lead to nodes in other files.</summary>
    public NavGraph Read(IEnumerable<(string File, string Text)> files)
    {
        foreach (var (file, text) in files)
            ParseFile(file, text);
        // All nodes exist now, so routes can lead to any of them.
        foreach (var route in _routes)
            AddConnection(route);
        if (_graph.Nodes.Count == 0)
            AddProblem(line: 1, "The graph has no nodes.");
        return _graph;
    }

    void ParseFile(string file, string text)
    {
        _file = file;
        string node = null; // The one that the indented lines belong to, or "anywhere".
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
                bool isIndented = char.IsWhiteSpace(line[0]);
                if (!isIndented)
                    node = line == Anywhere ? Anywhere : AddNode(line).Name;
                else if (node == null)
                    throw new FormatException("This line does not belong to a node.");
                else if (line.Split('>', StringSplitOptions.TrimEntries) is [var condition, var to])
                    _routes.Add(ParseRoute(node, condition, to, number));
                else if (node == Anywhere)
                    throw new FormatException("Write EVENT > NODE.");
                else
                    SetNodeMember(_graph.Find(node), line.Trim(), number);
            }
            catch (FormatException e)
            {
                AddProblem(number, e.Message);
            }
        }
    }

    void AddProblem(int line, string message) => _problems.Add(new(_file, line, message));

    // Parses "KIND NAME", or "KIND NAME : OTHER" for a node that copies the settings of another one.
    Node AddNode(string line)
    {
        var words = line.Split([' ', ':'], StringSplitOptions.RemoveEmptyEntries);
        bool copiesSettings = line.Contains(':');
        if (words.Length != (copiesSettings ? 3 : 2))
            throw new FormatException("Write KIND NAME or KIND NAME : OTHER.");
        if (!kinds.TryGetValue(words[0], out var createNode))
            throw new FormatException(
                $"\"{words[0]}\" is not a kind of node. Use one of {string.Join(", ", kinds.Keys)}."
            );

        var node = createNode();
        node.Name = words[1];
        node.Graph = _graph;
        if (_graph.Find(node.Name) != null)
            throw new FormatException($"Duplicate node \"{node.Name}\".");
        _graph.Nodes.Add(node);

        if (copiesSettings)
        {
            var other = _graph.Find(words[2]) ?? throw new FormatException($"There is no node \"{words[2]}\" above.");
            node.CopyNode(other);
        }
        return node;
    }

    void SetNodeMember(Node node, string line, int number)
    {
        var words = line.Split(' ', 2, StringSplitOptions.TrimEntries);
        var member =
            AuthoredMembers.GetForType(node.GetType()).FindMember(words[0])
            ?? throw new FormatException($"{node.GetType().Name} has no member \"{words[0]}\".");

        // A name without a value sets the member to true.
        string text = words.Length == 2 ? words[1] : "yes";
        object value = ValueParser.Parse(text, member.Type);
        member.SetValue(node, value);
        OnValueRead?.Invoke(new(_file, number, member.Info, value));
    }

    Route ParseRoute(string from, string condition, string to, int line)
    {
        if (!condition.StartsWith(After, StringComparison.Ordinal))
            return new(from, Event: condition, Seconds: 0, to, _file, line);

        string time = condition[After.Length..];
        bool isTime = float.TryParse(time, System.Globalization.CultureInfo.InvariantCulture, out float seconds);
        if (!isTime || from == Anywhere)
            throw new FormatException($"\"{condition}\" is not valid. Write \"after SECONDS > NODE\" below a node.");
        return new(from, Event: null, seconds, to, _file, line);
    }

    void AddConnection(Route route)
    {
        _file = route.File;
        var target = _graph.Find(route.To);
        if (target == null)
        {
            AddProblem(route.Line, $"There is no node \"{route.To}\".");
            return;
        }

        var connection = new Connection(route.Event, route.Seconds, target);
        if (route.Event != null)
        {
            var member = typeof(Connection).GetProperty(nameof(Connection.EventName));
            OnValueRead?.Invoke(new(_file, route.Line, member, route.Event));
        }

        if (route.From == Anywhere)
        {
            if (_graph.Portals.Exists(p => p.Name == route.Event))
                AddProblem(route.Line, $"\"{route.Event}\" already has a route.");
            var portal = new PortalNode { Name = route.Event, Graph = _graph };
            portal.Connections.Add(connection);
            _graph.Portals.Add(portal);
        }
        else
        {
            var connections = _graph.Find(route.From).Connections;
            if (connections.Exists(c => c.EventName == route.Event))
                AddProblem(route.Line, $"\"{route.Event ?? After.Trim()}\" already has a route.");
            connections.Add(connection);
        }
    }
}
