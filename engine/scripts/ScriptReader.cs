namespace Korvo.Engine;

/// <summary>
/// Parses a single script; the next one needs a new reader. The format is described in content/tutorials/README.md, and
/// the game defines the kinds of nodes. Errors are collected in <see cref="Problems"/>, and the steps without errors
/// still work. An example:
/// <code>
/// town: IsScreenOpened TownScreenView    // a step: its name, its node, and the node's inputs
///   False: SendUIMessage GoToHomeScreen  // a branch: an exit of the node above, and the steps that it leads to
/// </code>
/// </summary>
public sealed class ScriptReader(IReadOnlyDictionary<string, Type> kinds)
{
    const string Meanwhile = "meanwhile";
    const string Go = "go";
    const string End = "end";

    /// <summary>The entry of the first of some steps, and the exits that lead to the next step.</summary>
    /// <param name="Entry">Null if all steps have errors.</param>
    /// <param name="IsNamed">Whether other steps can jump to this one.</param>
    sealed record StepSequence(StepEntry Entry, IReadOnlyList<StepExit> Exits, bool IsNamed = false);

    readonly List<TemplateProblem> _problems = [];

    /// <summary>The named steps so far. Those with an error have no entry and no node.</summary>
    readonly Dictionary<string, (StepEntry Entry, ScriptNode Node)> _named = [];
    readonly List<(string Name, StepExit From, int Line)> _jumps = [];
    string _file;
    List<ScriptLine> _lines;
    int _nextLine;
    ScriptGraph _graph;

    public IReadOnlyList<TemplateProblem> Problems => _problems;

    /// <summary>Called for each value, so that the content can be checked.</summary>
    public Action<AuthoredValue> OnValueRead { get; init; }

    /// <summary>The names of the runner's values, which scripts read as "@NAME".</summary>
    public IReadOnlyCollection<string> Variables { get; init; } = [];

    /// <summary>
    /// Replaces an abbreviation in a script by a single value, or returns null if the word is no abbreviation. Receives
    /// the type of the input, the word, and whether the word is the last one of a list, such as the last line of a
    /// dialogue.
    /// </summary>
    public Func<Type, string, bool, string> ExpandWord { get; init; } = (_, _, _) => null;

    public ScriptGraph Read(string file, string text)
    {
        _file = file;
        _graph = new();
        _lines = ScriptLine.Split(text, AddProblem);
        _nextLine = 0;
        _graph.Start = ReadBlock(indent: 0).Entry;
        if (_graph.Start == null && _problems.Count == 0)
            AddProblem(1, "The script has no steps.");

        // A jump can lead to a step below, so all steps must be known.
        foreach (var (name, from, line) in _jumps)
            if (_named.TryGetValue(name, out var target))
                from.Target = target.Entry;
            else
                AddProblem(line, $"There is no step \"{name}:\".");
        return _graph;
    }

    void AddProblem(int line, string message) => _problems.Add(new(_file, line, message));

    // ---- lines ----

    /// <summary>Returns the next line with this indent. Null at the end of the block.</summary>
    ScriptLine? ReadLine(int indent)
    {
        while (_nextLine < _lines.Count && _lines[_nextLine].Indent >= indent)
        {
            var line = _lines[_nextLine++];
            if (line.Indent == indent)
                return line;
            AddProblem(line.Number, "This line is indented, but the line above cannot have steps below it.");
        }
        return null;
    }

    bool IsNextLineBelow(ScriptLine line) => _nextLine < _lines.Count && _lines[_nextLine].Indent > line.Indent;

    // ---- steps ----

    StepSequence ReadBlock(int indent)
    {
        StepEntry entry = null;
        IReadOnlyList<StepExit> exits = [];
        bool isReachable = true;
        while (ReadLine(indent) is { } line)
        {
            if (ReadStep(line) is not { } steps)
            {
                isReachable = true; // The step with the error may lead to the next one.
                continue;
            }
            if (!isReachable && !steps.IsNamed)
                AddProblem(line.Number, "This step is never reached.");
            foreach (var exit in exits)
                exit.Target = steps.Entry;
            entry ??= steps.Entry;
            exits = steps.Exits;
            isReachable = exits.Count > 0;
        }
        return new(entry, exits);
    }

    /// <summary>Reads the steps after a colon: either one in the same line, or those indented below.</summary>
    StepSequence ReadBody(ScriptLine line, ScriptTokenizer words)
    {
        if (!words.IsAtEnd)
            return ReadNode(line, words);
        if (IsNextLineBelow(line))
            return ReadBlock(_lines[_nextLine].Indent);
        throw new FormatException("There is no step after the colon.");
    }

    /// <summary>Returns null if the step has an error.</summary>
    StepSequence ReadStep(ScriptLine line)
    {
        var words = new ScriptTokenizer(line.Text, line.Number);
        string name = words.TryReadNameBefore(':');
        try
        {
            if (name == Meanwhile)
            {
                var parallel = AddNode(new ParallelNode());
                parallel.BranchStart = ReadBody(line, words).Entry;
                return new(parallel.Entries[0], parallel.Exits);
            }
            return ReadNode(line, words, name) with { IsNamed = name != null };
        }
        catch (FormatException e)
        {
            SkipFailedStep(line, words, e);
            if (name != null)
                _named.TryAdd(name, default); // A jump to this step is no second error.
            return null;
        }
    }

    /// <summary>Reports an error, and skips the line with everything that is indented below it.</summary>
    void SkipFailedStep(ScriptLine line, ScriptTokenizer words, FormatException error)
    {
        AddProblem(words.Line, error.Message);
        while (IsNextLineBelow(line))
            _nextLine++;
    }

    /// <summary>Reads a node with its inputs and branches, or a jump.</summary>
    StepSequence ReadNode(ScriptLine line, ScriptTokenizer words, string name = null)
    {
        string word = words.ReadWord();
        if (word is Go or End)
            return ReadJump(line, words, name, word);

        var node = word[0] == '@' ? CreateCallNode(word, words) : CreateNode(word);
        if (node.Entries.Count == 0)
            throw new FormatException($"{word} returns a value and cannot be used as a step.");
        ReadInputs(node, words);
        AddName(name, node.Entries[0], node); // The branches can already use the result of this step.
        var exits = node.Exits.Count > 1 ? ReadBranches(line, node) : node.Exits;
        return new(node.Entries[0], exits);
    }

    /// <summary>
    /// Reads "go STEP" or "end". <see cref="Read"/> connects the exit of "go" when all steps are known. That of "end"
    /// leads nowhere.
    /// </summary>
    StepSequence ReadJump(ScriptLine line, ScriptTokenizer words, string name, string word)
    {
        var exit = new StepExit();
        if (word == Go)
            _jumps.Add((words.ReadWord(), exit, line.Number));
        if (!words.IsAtEnd)
            throw new FormatException($"Nothing can follow \"{word}\".");

        var entry = new StepEntry { Action = _ => exit };
        AddName(name, entry, node: null);
        return new(entry, []);
    }

    void AddName(string name, StepEntry entry, ScriptNode node)
    {
        if (name != null && !_named.TryAdd(name, (entry, node)))
            throw new FormatException($"Duplicate step \"{name}:\".");
    }

    /// <summary>
    /// Reads the branches that are indented below a node, such as "True:". Returns all exits that lead to the next
    /// line, including those without a branch.
    /// </summary>
    List<StepExit> ReadBranches(ScriptLine above, ScriptNode node)
    {
        var openExits = new List<StepExit>(node.Exits);
        if (!IsNextLineBelow(above))
            return openExits;

        int indent = _lines[_nextLine].Indent;
        while (ReadLine(indent) is { } line)
        {
            var words = new ScriptTokenizer(line.Text, line.Number);
            try
            {
                string name = words.TryReadNameBefore(':');
                var exit =
                    node.Exits.Find(e => e.Key == name)
                    ?? throw new FormatException(
                        $"Write one of {string.Join(", ", node.Exits.Select(e => e.Key + ":"))} before the step."
                    );
                if (!openExits.Remove(exit))
                    throw new FormatException($"Duplicate branch \"{name}:\".");

                var steps = ReadBody(line, words);
                exit.Target = steps.Entry;
                openExits.AddRange(steps.Exits);
            }
            catch (FormatException e)
            {
                SkipFailedStep(line, words, e);
            }
        }
        return openExits;
    }

    T AddNode<T>(T node)
        where T : ScriptNode
    {
        _graph.AddNode(node);
        return node;
    }

    ScriptNode CreateNode(string name) =>
        kinds.TryGetValue(name, out var type)
            ? AddNode((ScriptNode)Activator.CreateInstance(type))
            : throw new FormatException($"There is no node \"{name}\".");

    CallNode CreateCallNode(string word, ScriptTokenizer words)
    {
        if (word[1..].Split('.') is not [var name, var called] || !words.TryReadCallStart())
            throw new FormatException("Write @NAME.Method().");
        var target = GetNamedValue(name);
        var method =
            Array.Find(target.Type.GetMethods(), m => m.Name == called)
            ?? throw new FormatException($"{target.Type.Name} has no method \"{called}\".");
        var call = AddNode(new CallNode(target, method));
        ReadInputs(call, words, ')');
        if (!words.IsAtEnd)
            throw new FormatException($"Nothing can follow \"{word}()\".");
        return call;
    }

    // ---- values ----

    /// <summary>Assigns values to the inputs in their order, or by name as in "5 Citizen=citizen_marta".</summary>
    void ReadInputs(ScriptNode node, ScriptTokenizer words, char? closingMark = null)
    {
        int count = 0;
        while (!TryReadEnd())
        {
            string name = words.TryReadNameBefore('=');
            var input = name == null ? GetInput(node, ++count) : GetInput(node, name);

            // The inputs of a CallNode are parameters, not members.
            var member = AuthoredMembers.GetForType(node.GetType()).FindMember(input.Key)?.Info ?? node.GetType();
            var target = new AuthoredValue(_file, Line: 0, member, Value: null) { Owner = node };
            ReadValue(input, target, words); // Adds the line and the value.
        }

        bool TryReadEnd() => closingMark is { } mark ? words.TryRead(mark) : words.IsAtEnd;
    }

    static ValueInput GetInput(ScriptNode node, int number) =>
        node.Inputs.ElementAtOrDefault(number - 1) ?? throw CreateNoInputException(node, $"number {number}");

    static ValueInput GetInput(ScriptNode node, string name) =>
        node.Inputs.Find(i => i.Key.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? throw CreateNoInputException(node, $"\"{name}\"");

    static FormatException CreateNoInputException(ScriptNode node, string input)
    {
        string known = node.Inputs.Count == 0 ? "none" : string.Join(", ", node.Inputs.Select(i => i.Key));
        return new($"{node.GetType().Name} has no input {input}. Its inputs are: {known}.");
    }

    /// <param name="target">Describes the input for <see cref="OnValueRead"/>.</param>
    void ReadValue(ValueInput input, AuthoredValue target, ScriptTokenizer words)
    {
        int line = words.Line;
        if (words.TryReadQuoted() is { } text)
            Write(text);
        else if (words.TryRead('['))
            input.Source = ReadList(input.Type, target, words);
        else
        {
            string word = words.ReadWord();
            if (words.TryReadCallStart())
                input.Source = ReadValueNode(word, words);
            else if (word[0] == '@')
                input.Source = GetNamedValue(word[1..]);
            else if (ExpandWord(input.Type, word, words.IsNext(']')) is { } written)
                ReadValue(input, target, new(written, line));
            else
                Write(word);
        }

        if (input.Source is { } source && !ValueInput.CanConvert(source.Type, input.Type))
            throw new FormatException($"{input.Key} takes {input.Type.Name}, not {source.Type.Name}.");

        void Write(string value)
        {
            if (ValueParser.FindItemType(input.Type) != null)
                throw new FormatException($"{input.Key} takes a list. Write [{value}].");
            input.Default = ValueParser.Parse(value, input.Type);
            OnValueRead?.Invoke(target with { Line = line, Value = input.Default });
        }
    }

    ValueOutput ReadValueNode(string word, ScriptTokenizer words)
    {
        var node = CreateNode(word);
        if (node.Outputs.Count == 0 || node.Entries.Count > 0)
            throw new FormatException($"{word} is a step and does not return a value.");
        ReadInputs(node, words, ')');
        return node.Outputs[0];
    }

    ValueOutput ReadList(Type type, AuthoredValue target, ScriptTokenizer words)
    {
        if (ValueParser.FindItemType(type) == null)
            throw new FormatException($"{type.Name} is not a list.");
        var list = AddNode(new ListNode(type));
        while (!words.TryRead(']'))
            ReadValue(list.AddItem(), target, words);
        return list.Outputs[0];
    }

    /// <summary>Returns the result of a named step above, or a value of the runner.</summary>
    ValueOutput GetNamedValue(string name)
    {
        bool isStep = _named.TryGetValue(name, out var step);
        if (isStep && step.Node is { Outputs: [var output, ..] })
            return output;

        bool hasError = isStep && step.Entry == null; // Then this is no second error.
        if (!hasError && !Variables.Contains(name))
            throw new FormatException($"No step \"{name}:\" above returns a value.");
        return new()
        {
            Key = name,
            Type = typeof(object),
            Read = flow => flow.Runner.Variables.GetValueOrDefault(name),
        };
    }
}
