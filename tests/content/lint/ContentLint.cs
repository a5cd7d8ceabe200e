/*
 * Finds names in the content that lead nowhere. FindProblems first reads templates, graphs and
 * tutorials, whose readers put the values they meet into _references, and then compares these
 * values with the names collected from caches, nodes, variants, texts, addresses and ids. On the
 * way it checks binder paths, data paths and the [Unused] and [Authored] marks on the members
 * used. Findings go into _problems, so one run reports faults from many places. Both collections
 * are kept between calls, so an instance is meant for one run.
 */
namespace Korvo.Tests.Content;

using System.Reflection;
using Korvo.ContentBuilder;
using Korvo.ContentBuilder.Binding;
using Korvo.ContentBuilder.Models;
using Korvo.ContentBuilder.Texts;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Protocol;
using Korvo.Tutorial;
using Korvo.UI;

/// <summary>
/// Reads all windows, scenes and graphs, and checks that everything they name exists. Samples may use any names,
/// because they are shown with their own models and texts.
/// </summary>
/// <param name="files">The source files below content/.</param>
/// <param name="addresses">The addresses of everything that can be loaded.</param>
/// <param name="ids">The ids in the tables.</param>
sealed class ContentLint(
    IReadOnlyCollection<SourceFile> files,
    IReadOnlySet<string> addresses,
    IReadOnlySet<string> ids
)
{
    const string Templates = ".xml";
    const string Graphs = ".graph";
    const string Tutorials = ".script";
    /// <summary>
    /// Matches a folder anywhere in the path except at its very start, because of the leading
    /// slash.
    /// </summary>
    const string Samples = "/samples/";
    const string Widgets = "/widgets/";
    /// <summary>
    /// Compared with the whole name of a file, unlike the endings above.
    /// </summary>
    const string VariantRules = "PrefabCollectionTypes";

    readonly List<string> _problems = [];
    /// <summary>
    /// A set, so a value that is reported again as equal, for instance from a shared template, is
    /// checked once.
    /// </summary>
    readonly HashSet<AuthoredValue> _references = [];

    /// <summary>Returns all problems, with file and line.</summary>
    public IReadOnlyList<string> FindProblems()
    {
        // Must come first: the binder check below goes through the references that it collects.
        // Graphs and tutorials are read after that check, so their values do not take part in it.
        ReadTemplates();
        foreach (var bound in _references.Where(value => value.Binder != null))
            CheckBinder(bound);
        // The caches give the types at which data paths start, and their names are also known
        // names later.
        var caches = ReadCaches();
        CheckPaths(new PathTypeResolver(caches));
        var nodes = ReadGraphs();
        ReadTutorials();
        // The inputs of script nodes are left out, because scripts fill them themselves.
        foreach (var value in _references.Where(value => value.Owner is not ScriptNode))
            FindUnmarkedFields($"{value.File}:{value.Line}", [value.Member]);
        // Created only now, because it takes the references of templates, graphs and tutorials
        // together. Reading another source after this point would leave its values out.
        var known = new KnownNames(_references)
        {
            Addresses = addresses,
            Ids = ids,
            CacheEntries = caches.Keys,
            Nodes = nodes,
            Variants = ReadVariants(),
            Texts = files
                .Where(f => f.Path.StartsWith("texts/en/"))
                .SelectMany(TextFile.Read)
                .Select(t => t.Key)
                .ToHashSet(),
        };
        foreach (var value in _references)
            _problems.AddRange(
                known.FindMissing(value).Select(what => $"{value.File}:{value.Line}: There is no {what}.")
            );
        // The same fault can be found through several templates, so repeats are removed. The
        // ordinal order makes the list independent of the order of reading.
        return [.. _problems.Distinct().Order(StringComparer.Ordinal)];
    }

    /// <summary>
    /// Leaves out the samples, so what is listed here is content that must name real things.
    /// </summary>
    SourceFile[] GetFiles(string kind) => [.. files.Where(f => f.Path.EndsWith(kind) && !f.Path.Contains(Samples))];

    void ReadTemplates()
    {
        // Uses all templates, with the samples, so that the library can find by name whatever a
        // template includes. The names must be unique across folders, or ToDictionary throws.
        var sources = files.Where(f => f.Path.EndsWith(Templates)).ToDictionary(f => f.Name);
        var components = new List<AuthoredComponent>();
        // Both lookups return null for an unknown name and leave it to the library to report it.
        var library = new TemplateLibrary(
            new ComponentTypes(typeof(GameMessenger).Assembly),
            name => sources.TryGetValue(name, out var file) ? new("content/" + file.Path, file.ReadText()) : null,
            name => ModelCatalog.All.TryGetValue(name, out var make) ? make(name) : null
        )
        {
            OnValueRead = value => _references.Add(value),
            OnComponentRead = components.Add,
        };
        // Reading a template triggers the two callbacks above, which is how references and
        // components are filled.
        foreach (var file in GetFiles(Templates))
            _problems.AddRange(library.FindTemplate(file.Name).Problems.Select(p => p.ToString()));
        // Templates outside the samples can still pull in values from sample files, and these are
        // removed before anything is checked.
        _references.RemoveWhere(value => value.File.Contains(Samples));
        FindForgottenFields(components);
        // The marks are checked on components as they were used, so this has to follow the loop
        // that reads the templates.
        foreach (var component in components)
        {
            string place = $"{component.File}:{component.Line}";
            FindUnmarkedFields(place, component.UsedMembers);
            FindOutdatedMarks(place, [component.Type, .. component.UsedMembers]);
        }
    }

    void FindOutdatedMarks(string place, IEnumerable<MemberInfo> used)
    {
        // Looks only at the attribute on the member itself and not at inherited ones, so a used
        // subclass is not blamed for a mark on its base class.
        foreach (var member in used.Where(member => member.IsDefined(typeof(UnusedAttribute), false)))
        {
            string name = member is Type ? member.Name : $"{member.DeclaringType.Name}.{member.Name}";
            _problems.Add($"{place}: {name} is used here, so remove its [Unused].");
        }
    }

    /// <summary>Without the attribute, the field would look unused, because no code sets it.</summary>
    void FindUnmarkedFields(string place, IEnumerable<MemberInfo> members)
    {
        // Properties are passed over, because only fields without an assignment in code look
        // unused.
        foreach (var field in members.OfType<FieldInfo>().Where(field => !field.IsDefined(typeof(AuthoredAttribute))))
            _problems.Add($"{place}: {field.DeclaringType.Name}.{field.Name} is set here, so mark it [Authored].");
    }

    /// <summary>Templates that others use are checked there, because the others may fill the open fields.</summary>
    void FindForgottenFields(List<AuthoredComponent> components)
    {
        // Finds templates that are parts of others. If "bag" includes slot.xml, a component from
        // that file has the Template "bag", but its own file is "slot". The names differ, so
        // "slot" counts as a part. Everything below /widgets/ counts as one too, even if no
        // template uses it.
        var parts = GetFiles(Templates)
            .Where(f => f.Path.Contains(Widgets))
            .Select(f => f.Name)
            .Concat(
                components
                    .Select(c => (c.Template, Own: Path.GetFileNameWithoutExtension(c.File)))
                    .Where(c => c.Own != c.Template)
                    .Select(c => c.Own)
            )
            .ToHashSet();
        // The fields of a part are still checked when it is read as a piece of a whole template:
        // the component then carries the name of the outer template, which is not in the set.
        foreach (var component in components.Where(c => !parts.Contains(c.Template)))
        foreach (var member in RequiredFields.FindMissing(component))
            _problems.Add(
                $"{component.File}:{component.Line}: In {component.Template}, \"{member.Name}\" of {component.Type.Name} is not set."
            );
    }

    /// <summary>Lets the view parse its path, because only the view knows what may follow the path.</summary>
    void CheckBinder(AuthoredValue bound)
    {
        // Setting the property on a fresh binder runs its parsing without a window. Reflection
        // wraps an exception from the setter, so the useful message is in the inner one.
        try
        {
            ((PropertyInfo)bound.Member).SetValue(Activator.CreateInstance(bound.Binder), bound.Value);
        }
        catch (TargetInvocationException e)
        {
            _problems.Add($"{bound.File}:{bound.Line}: {e.InnerException.Message}");
        }
    }

    /// <summary>Reports rules for classes and members that do not exist. The game would ignore these rules.</summary>
    List<string> ReadVariants()
    {
        var names = new List<string>();
        foreach (var file in files.Where(f => f.Name == VariantRules))
        foreach (var entry in Json.Read<List<TypeEntry>>(file.ReadText()))
        {
            // The names are added even if the class is missing, so that a wrong class name does
            // not also make every use of its variants look wrong.
            names.AddRange([entry.DefaultName, .. entry.VariantList.Select(v => v.Name)]);
            if (ModelTypes.Find(entry.TypeName) is not { } type)
                _problems.Add($"content/{file.Path}: There is no class \"{entry.TypeName}\".");
            else
                foreach (var condition in entry.VariantList.SelectMany(v => v.CompareData))
                {
                    // Fills MembersInfo with the members found. If fewer were found than named,
                    // the name at that index is the first one missing: with two names and one
                    // member found, it is the second. If all were found, the index is past the end
                    // and gives null.
                    condition.ResolveMembers(type);
                    if (condition.MemberNames.ElementAtOrDefault(condition.MembersInfo.Count) is { } member)
                        _problems.Add(
                            $"content/{file.Path}: A rule for {type.Name} uses \"{member}\", which is not a member."
                        );
                }
        }
        return names;
    }

    HashSet<string> ReadGraphs()
    {
        // One set for all graphs, so a reference may name a node of another graph.
        var nodes = new HashSet<string>();
        // A graph can be spread over several files. They are read together, so that they count as
        // one graph.
        foreach (var graph in GraphsStep.GroupByGraph(GetFiles(Graphs)))
        {
            // A new reader per graph keeps the problems of one graph from being added again with
            // the next.
            var reader = NavigationGraph.CreateReader(value => _references.Add(value));
            nodes.UnionWith(
                reader.Read(graph.Select(file => ("content/" + file.Path, file.ReadText()))).Nodes.Select(n => n.Name)
            );
            _problems.AddRange(reader.Problems.Select(p => p.ToString()));
        }
        return nodes;
    }

    void ReadTutorials()
    {
        foreach (var file in GetFiles(Tutorials))
        {
            var reader = TutorialScript.CreateReader(value => _references.Add(value));
            var graph = reader.Read("content/" + file.Path, file.ReadText());
            // A node in a script is a use of its class, so a class marked [Unused] is reported
            // here just like a component in a template.
            FindOutdatedMarks("content/" + file.Path, graph.Nodes.Select(node => node.GetType()));
            _problems.AddRange(reader.Problems.Select(p => p.ToString()));
        }
    }

    // ---- data paths ----

    Dictionary<string, Type> ReadCaches()
    {
        // A class that is not found stays in the dictionary as null. It is reported below, while
        // its cache name still counts as known, so references to it cause no second problem.
        var caches = files
            .Where(f => f.Path.StartsWith(BindingStep.CacheFolder))
            .SelectMany(BindingStep.ReadCacheTypes)
            .ToDictionary(t => t.CacheName, t => ModelTypes.Find(t.Type));
        foreach (var (name, _) in caches.Where(c => c.Value == null))
            _problems.Add($"content/{BindingStep.CacheFolder}: The class of \"{name}\" does not exist.");
        return caches;
    }

    void CheckPaths(PathTypeResolver types)
    {
        // A ContentException ends the path check for the remaining templates, but the other checks
        // go on.
        try
        {
            foreach (var (_, data) in BindingStep.ReadContexts(GetFiles(Templates)))
                CheckEntries(data, null, types);
        }
        catch (ContentException e)
        {
            _problems.Add(e.Message);
        }
    }

    /// <summary>
    /// Walks down the tree of data entries. At the top, element is null and paths start at the
    /// caches; below a list, they start at the types of its elements.
    /// </summary>
    void CheckEntries(IEnumerable<DataEntry> data, Type[] element, PathTypeResolver types)
    {
        // The try is inside the loop, so a wrong path is reported and its siblings are still
        // checked. The entries below it are skipped, because their element type is unknown.
        foreach (var entry in data)
            try
            {
                // Entries without a name are not followed as data of their own; ResolvePath uses
                // the paths in SubData where a path has variants.
                CheckEntries(
                    entry.SubData.Where(e => e.Name != null),
                    PathTypeResolver.GetElementTypes(ResolvePath(entry, element, types)),
                    types
                );
            }
            catch (FormatException e)
            {
                _problems.Add($"{entry.Location}: The path {entry.Path} is invalid: {e.Message}.");
            }
    }

    /// <summary>
    /// Returns several types when the path has variants, since each variant may lead to another
    /// type.
    /// </summary>
    static Type[] ResolvePath(DataEntry entry, Type[] element, PathTypeResolver types)
    {
        const string variants = SubDataViewModel.DATA_VARIANTS_KEY_WORD;
        if (element == null)
            return types.Resolve(entry.Path);
        // Puts the path of each variant in place of the keyword. If the keyword is followed by
        // ".Name" and the variants are "Sword" and "Bow", then "Sword.Name" and "Bow.Name" are
        // resolved, and one wrong variant makes the whole path invalid.
        if (entry.Path.Contains(variants))
            return
            [
                .. entry.SubData.SelectMany(variant =>
                    PathTypeResolver.Resolve(element, entry.Path.Replace(variants, variant.Path).Split('.'))
                ),
            ];
        // The element goes first, so its own member wins over a model of the same name. A path
        // without a dot is not tried again, and its error goes straight to CheckEntries.
        try
        {
            return PathTypeResolver.Resolve(element, entry.Path.Split('.'));
        }
        catch (FormatException e) when (entry.Path.Contains('.'))
        {
            // If an element does not have this member, the path may start at a model.
            try
            {
                return types.Resolve(entry.Path);
            }
            catch (FormatException)
            {
                // Reports the first error, about the element, and not the one from the second
                // attempt, which would only say that no model fits.
                throw e;
            }
        }
    }
}
