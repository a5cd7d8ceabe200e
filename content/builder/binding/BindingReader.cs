/*
 * Works out which data each window needs by walking through its XML templates. ReadWindows starts
 * a new Scope for each window, and ReadTemplate and ReadElement fill it while they follow base
 * templates, used templates and tooltips, which all share that scope. A list opens an inner scope
 * for its items, and ReadListItems then moves the names found there into the SubData of the list's
 * entry. Each name passes through AddOrMerge, so a scope has one entry per name. Parsed templates
 * are kept in _roots for all windows.
 */
namespace Korvo.ContentBuilder.Binding;

using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using Korvo.Engine;

/// <summary>
/// Finds the game data to which windows are bound. Each "@Name" in a template is a data path, unless a Data element
/// assigns another path to the name. The bindings of list items are read from the templates of these items.
/// </summary>
sealed partial class BindingReader(IReadOnlyDictionary<string, SourceFile> templates)
{
    const string ViewModelType = "ContextDataViewModel";
    const string SelfPath = "this";
    /// <summary>
    /// Ends the recursion when templates inherit from, use or list each other in a circle.
    /// </summary>
    const int MaxNesting = 32;

    // A comparison can contain a second path: "@Id = @Picked.Id".
    [GeneratedRegex(@"(?<=^|^@.*\s)@!?([^\s=<>!]+)")]
    private static partial Regex BindingPattern { get; }

    [GeneratedRegex(@"\{([A-Za-z_]\w*)\}")]
    private static partial Regex ParameterPattern { get; }

    readonly Dictionary<string, XElement> _roots = [];

    /// <summary>All data names in a window, or in one type of list item.</summary>
    sealed class Scope(Scope outer = null)
    {
        public readonly List<DataEntry> Entries = [];
        /// <summary>
        /// The names that AddBinding can replace with another path. The first declaration of a name
        /// stays.
        /// </summary>
        public readonly Dictionary<string, DataEntry> Declared = [];
        /// <summary>
        /// Counts the lists around this scope. This is the only use of the outer scope; its names
        /// are not searched.
        /// </summary>
        public int Depth => outer == null ? 0 : outer.Depth + 1;
    }

    /// <summary>Returns all windows that are bound to data, and this data.</summary>
    public IEnumerable<(string Context, IReadOnlyList<DataEntry> Data)> ReadWindows()
    {
        foreach (string name in templates.Keys.Order(StringComparer.Ordinal))
        {
            if (!IsWindow(name))
                continue;
            var scope = new Scope();
            ReadTemplate(name, scope);
            if (scope.Entries.Count > 0)
                yield return (name, scope.Entries);
        }
    }

    XElement FindTemplateRoot(string name)
    {
        if (_roots.TryGetValue(name, out var known))
            return known;
        // Null tells callers that the name belongs to an ordinary element and not to a template.
        if (!templates.TryGetValue(name, out var file))
            return null;
        try
        {
            var root = XDocument.Parse(file.ReadText(), LoadOptions.SetLineInfo).Root;
            _roots[name] = root;
            return root;
        }
        catch (XmlException e)
        {
            throw new ContentException($"content/{file.Path}:{e.LineNumber}: {e.Message}");
        }
    }

    /// <summary>Whether a template has a view model. Most inherit it from their base template.</summary>
    bool IsWindow(string name, int depth = 0)
    {
        if (depth > MaxNesting || FindTemplateRoot(name) is not { } root)
            return false;
        // The view model can be one of several words in the root's "is", or come from an Add
        // element directly below the root. Otherwise the root's element name is tried as the base
        // template.
        return ((string)root.Attribute("is") ?? "").Split(' ').Contains(ViewModelType)
            || root.Elements("Add").Any(add => (string)add.Attribute("is") == ViewModelType)
            || root.Name.LocalName != name && IsWindow(root.Name.LocalName, depth + 1);
    }

    /// <param name="arguments">The values of the template's parameters; null for the default values.</param>
    void ReadTemplate(string template, Scope scope, Dictionary<string, string> arguments = null, int depth = 0)
    {
        // Nesting that is too deep is cut off without an error. The depth starts at 0 again in
        // each list item, so the scope's depth is added to stop items that contain lists of
        // themselves.
        if (FindTemplateRoot(template) is not { } root || depth + scope.Depth > MaxNesting)
            return;
        // Names are declared before any binding is read, because a binding can stand above its
        // Data element. Inner Data elements are left to CreateEntry.
        foreach (var data in root.Descendants("Data").Where(d => d.Parent.Name != "Data"))
            DeclareData(data, scope, template);
        ReadElement(root, scope, template, arguments ?? ResolveArguments(root, []), depth);
    }

    void DeclareData(XElement data, Scope scope, string template)
    {
        var entry = CreateEntry(data, template);
        if (string.IsNullOrEmpty(entry.Name) || entry.Path == "")
            throw CreateException(template, data, "Data needs a name and a path.");
        if (!scope.Declared.TryAdd(entry.Name, entry))
            return; // The template is used twice in this window.
        AddOrMerge(scope.Entries, entry, template, data);
    }

    // Data elements inside another one have no name. Each has the path for one class, such as "(RuneItem).ItemLevel".
    DataEntry CreateEntry(XElement data, string template)
    {
        var entry = new DataEntry(
            (string)data.Attribute("name"),
            (string)data.Attribute("path") ?? "",
            (string)data.Attribute("cache") ?? ""
        )
        {
            Location = GetLocation(template, data),
        };
        entry.SubData.AddRange(data.Elements("Data").Select(inner => CreateEntry(inner, template)));
        return entry;
    }

    void ReadElement(XElement element, Scope scope, string template, Dictionary<string, string> arguments, int depth)
    {
        if (element.Name == "Data")
            return;

        // Parameters are filled in first, because "@{Source}.Name" only becomes a data path with
        // its argument. A parameter without a value becomes empty text.
        var values = element
            .Attributes()
            .ToDictionary(a => a.Name.LocalName, a => ParameterPattern.Replace(a.Value, GetArgument));
        foreach (var (attribute, value) in values)
        {
            bool isList = attribute == "data";
            string cache = isList ? values.GetValueOrDefault("cache") : "";
            foreach (Match match in BindingPattern.Matches(value))
            {
                // AddBinding returns the entry that is stored in the scope, which can be an
                // earlier one, so the list's items are added to the right object.
                var entry = AddBinding(match.Groups[1].Value, cache, scope, template, element);
                if (isList)
                    ReadListItems(entry, values, scope);
            }
        }

        // The tooltip is created later, but it can use the same names.
        if (values.GetValueOrDefault("tooltip") is { Length: > 0 } tooltip)
            ReadTemplate(tooltip, scope, depth: depth + 1);
        foreach (var inner in element.Elements())
            ReadElement(inner, scope, template, arguments, depth);
        // The element's name can be a template that is used here or, at the root, the base
        // template. A root with the template's own name is skipped, or the template would read
        // itself again. The attributes are passed on with their parameters already filled in, so
        // that arguments reach deeper templates.
        if (element.Name.LocalName != template && FindTemplateRoot(element.Name.LocalName) is { } used)
            ReadTemplate(element.Name.LocalName, scope, ResolveArguments(used, values), depth + 1);

        string GetArgument(Match parameter) => arguments.GetValueOrDefault(parameter.Groups[1].Value) ?? "";
    }

    static Dictionary<string, string> ResolveArguments(XElement template, Dictionary<string, string> values)
    {
        var arguments = new Dictionary<string, string>();
        foreach (var (name, defaultValue) in TemplateParameters.Parse(template))
        {
            // An attribute wins over the default value even if it is empty.
            string value = values.GetValueOrDefault(name) ?? defaultValue;
            if (value != null)
                arguments[name] = value;
        }
        return arguments;
    }

    DataEntry AddBinding(string name, string cache, Scope scope, string template, XElement element)
    {
        string first = name.Split('.')[0];
        var declared = scope.Declared.GetValueOrDefault(first);
        // Only the part before the first dot is looked up. If "Hero" is declared with the path
        // "Party.Leader", "Hero.Level" becomes "Party.Leader.Level". An undeclared name is its own
        // path.
        string path = declared == null ? name : declared.Path + name[first.Length..];
        if (name == SelfPath)
            path = $"({SelfPath})";
        var entry = new DataEntry(name, path, cache ?? "") { Location = GetLocation(template, element) };
        // Entries without a name are the paths for single classes. Named ones are members of list
        // items and stay with the declared entry.
        if (declared != null)
            entry.SubData.AddRange(declared.SubData.Where(variant => variant.Name == null));
        return AddOrMerge(scope.Entries, entry, template, element);
    }

    /// <summary>Adds the data names of the list's items. They are members of each item.</summary>
    void ReadListItems(DataEntry list, Dictionary<string, string> values, Scope scope)
    {
        var inside = new Scope(scope);
        // Members that the list already has, from its Data element or an earlier use, keep their
        // paths in the item templates.
        foreach (var declared in list.SubData.Where(d => d.Name != null))
            inside.Declared[declared.Name] = declared;
        // "item" names one template, while "items" has several choices separated by spaces. Only
        // the text after the last colon counts: "rune:RuneRow" gives "RuneRow". An empty name
        // finds no template and adds nothing.
        string[] items =
        [
            values.GetValueOrDefault("item") ?? "",
            .. (values.GetValueOrDefault("items") ?? "").Split(' ').Select(choice => choice.Split(':')[^1]),
        ];
        foreach (string item in items.Distinct())
            ReadTemplate(item, inside);
        foreach (var entry in inside.Entries.Where(e => list.SubData.TrueForAll(known => known.Name != e.Name)))
            list.SubData.Add(entry);
    }

    DataEntry AddOrMerge(List<DataEntry> entries, DataEntry entry, string template, XElement element)
    {
        // Only the name is compared. The path of the first entry stays, even if the new one
        // differs.
        int at = entries.FindIndex(e => e.Name == entry.Name);
        if (at < 0)
        {
            entries.Add(entry);
            return entry;
        }
        var known = entries[at];
        if (entry.CacheName == "" || entry.CacheName == known.CacheName)
            return known;
        // One list can store its selection in one place only. A use without a cache name is no
        // conflict and has returned above.
        if (known.CacheName != "")
            throw CreateException(
                template,
                element,
                $"The selection in \"{entry.Name}\" is already stored in \"{known.CacheName}\"."
            );
        // The first use with a cache name adds it to the known entry. The new entry takes the same
        // position and the collected SubData, and its location points to the element that set the
        // cache.
        entries[at] = new(known.Name, known.Path, entry.CacheName) { Location = entry.Location };
        entries[at].SubData.AddRange(known.SubData);
        return entries[at];
    }

    /// <summary>
    /// Gives the place where the element is written, which can be in a used template and not in the
    /// window itself.
    /// </summary>
    string GetLocation(string template, XElement element) =>
        $"content/{templates[template].Path}:{((IXmlLineInfo)element).LineNumber}";

    ContentException CreateException(string template, XElement element, string message) =>
        new($"{GetLocation(template, element)}: {message}");
}
