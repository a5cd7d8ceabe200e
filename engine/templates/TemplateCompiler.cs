namespace Korvo.Engine;

using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;

/// <summary>
/// Compiles the XML of a template to a plan. Templates that it uses are expanded in place. The plans of all objects are
/// created first, and their settings afterwards, because these can refer to any object.
/// </summary>
sealed partial class TemplateCompiler(TemplateLibrary library)
{
    const int MaxNesting = 32;
    static readonly MemberInfo ObjectName = typeof(SceneObject).GetProperty(nameof(SceneObject.Name));

    /// <summary>One use of a template: its file, the values of its parameters, and its objects by name.</summary>
    sealed record Scope(string File, Scope Outer, IReadOnlyDictionary<string, Argument> Arguments)
    {
        public readonly Dictionary<string, ObjectPlan> Names = [];
        public ObjectPlan Root;

        /// <summary>The element that uses the template. Its contents replace <c>Children</c> in the template.</summary>
        public XElement UsingElement;
        public int Depth => Outer == null ? 0 : Outer.Depth + 1;
    }

    /// <summary>A text, and the scope in which object names in it are looked up.</summary>
    sealed record Argument(string Text, Scope Scope, XObject Source);

    /// <summary>A member to set when all objects are known.</summary>
    sealed record DeferredBinding(
        ObjectPlan Object,
        ComponentPlan Component,
        string Member,
        Argument Value,
        XElement Records = null
    );

    readonly List<TemplateProblem> _problems = [];
    readonly List<DeferredBinding> _deferredBindings = [];
    readonly List<(ComponentPlan Plan, string File, int Line)> _components = [];
    int _objects;
    string _name;

    void AddProblem(Scope scope, XObject source, string message) =>
        _problems.Add(TemplateProblem.Create(scope.File, source, message));

    public XmlTemplate Compile(string name)
    {
        _name = name;
        var (source, root, problem) = library.ReadSource(name);
        if (root == null)
        {
            var model = ExpandModel(library.FindModel(name), parent: null);
            return new XmlTemplate(name, [model], _objects, _problems);
        }
        if (problem != null)
            _problems.Add(problem);

        var arguments = new Dictionary<string, Argument>();
        var scope = new Scope(source.File, Outer: null, arguments);
        ReadParameters(root, user: null, scope, arguments);
        // The root of a scene can be another scene, with values for its parameters.
        if (library.ReadSource(root.Name.LocalName) is (var otherSource, { Name.LocalName: "Scene" } other, _))
        {
            var otherArguments = new Dictionary<string, Argument>();
            ReadParameters(other, root, scope, otherArguments);
            scope = new(otherSource.File, scope, otherArguments);
            root = other;
        }

        var roots = new List<ObjectPlan>();
        if (root.Name == "Scene")
            foreach (var element in root.Elements())
                AddElement(element, scope, parent: null, roots, isUi: false, rootOf: name);
        else
            AddElement(root, scope, parent: null, roots, isUi: true, rootOf: name);
        if (roots.Count == 0)
            roots.Add(CreateObjectPlan(parent: null, name, isUi: true));

        foreach (var pending in _deferredBindings)
            ApplyDeferredBinding(pending);
        foreach (var (plan, file, line) in _components)
            library.OnComponentRead?.Invoke(new(name, file, line, plan.Type, [.. Setting.GetMembers(plan.Settings)]));
        return new XmlTemplate(name, roots, _objects, _problems);
    }

    // ---- objects ----

    /// <summary>Creates a plan with the next free index. Parents have a lower index than their children.</summary>
    ObjectPlan CreateObjectPlan(ObjectPlan parent, string name, bool isUi = false) =>
        new()
        {
            Parent = parent,
            Index = _objects++,
            Name = name,
            IsUi = isUi,
        };

    void AddElement(
        XElement element,
        Scope scope,
        ObjectPlan parent,
        List<ObjectPlan> siblings,
        bool isUi,
        string rootOf = null
    )
    {
        if (element.Attribute("if") is { } condition && !IsTrue(ResolveText(condition, scope)?.Text))
            return;
        if (element.Name == "Children")
        {
            if (scope.UsingElement != null)
                foreach (var inner in scope.UsingElement.Elements().Where(IsObject))
                    AddElement(inner, scope.Outer, parent, siblings, isUi);
            return;
        }
        var plan = CompileObject(element, scope, parent, isUi, rootOf);
        if (plan != null)
            siblings.Add(plan);
    }

    static bool IsTrue(string text)
    {
        bool negated = text?.StartsWith('!') ?? false;
        if (negated)
            text = text[1..];
        bool isYes = text is not (null or "" or "no" or "false");
        return isYes != negated;
    }

    static bool IsObject(XElement e) => e.Name.LocalName is not ("Add" or "Set" or "Each" or "Data");

    ObjectPlan CompileObject(XElement element, Scope scope, ObjectPlan parent, bool isUi, string rootOf)
    {
        string kind = element.Name.LocalName;
        if (kind != "Object" && kind != rootOf && library.ReadSource(kind) is { Root: not null } nested)
            return ExpandTemplate(element, scope, parent, isUi, nested, kind, rootOf);

        var model = kind == rootOf ? null : library.FindModel(kind);
        bool hasRect = element.Attribute("rect") != null || isUi && element.Attribute("at") == null;
        var plan = model != null ? ExpandModel(model, parent) : CreateObjectPlan(parent, "", hasRect);
        plan.Name = rootOf ?? plan.Name;
        scope.Root ??= plan;
        if (kind != "Object" && model == null)
            AddComponent(kind, element, scope, plan);
        ApplyElement(plan, element, scope, rootOf != null);
        return plan;
    }

    /// <summary>Creates an object for each node of a model, so that settings can refer to the nodes by name.</summary>
    ObjectPlan ExpandModel(Model model, ObjectPlan parent)
    {
        var root = CreateObjectPlan(parent, model.Name);
        root.Model = model;

        var plans = new ObjectPlan[model.Nodes.Length];
        for (int i = 0; i < plans.Length; i++)
        {
            var node = model.Nodes[i];
            var above = node.Parent < 0 ? root : plans[node.Parent];
            plans[i] = CreateObjectPlan(above, node.Name);
            plans[i].IsModelNode = true;
            if (node.Mesh >= 0)
                plans[i].Components.Add(new(typeof(MeshRenderer)));
            above.Children.Add(plans[i]);
        }
        return root;
    }

    ObjectPlan ExpandTemplate(
        XElement element,
        Scope scope,
        ObjectPlan parent,
        bool isUi,
        (TemplateSource, XElement, TemplateProblem) template,
        string kind,
        string rootOf
    )
    {
        var (source, root, problem) = template;
        if (scope.Depth > MaxNesting)
        {
            AddProblem(scope, element, $"The template \"{kind}\" contains itself.");
            return null;
        }

        var arguments = new Dictionary<string, Argument>();
        var parameters = ReadParameters(root, element, scope, arguments);
        if (problem != null)
            _problems.Add(problem);

        var use = new Scope(source.File, scope, arguments) { UsingElement = element };
        bool takesChildren = root.Descendants("Children").Any();
        bool isOutermost = scope.Root == null; // Must be read first, because the child elements can set the root.
        var plan = CompileObject(root, use, parent, isUi, kind);
        if (plan == null)
            return null;

        plan.Name = rootOf ?? kind;
        if (isOutermost)
            scope.Root = plan;
        ApplyElement(plan, element, scope, rootOf != null, parameters, takesChildren);
        return plan;
    }

    /// <summary>
    /// Finds the values of a template's parameters: what the element that uses it has set, or the defaults. Returns the
    /// names of all parameters.
    /// </summary>
    HashSet<string> ReadParameters(XElement root, XElement user, Scope scope, Dictionary<string, Argument> arguments)
    {
        var names = new HashSet<string>();
        foreach (var (name, defaultValue) in TemplateParameters.Parse(root))
        {
            names.Add(name);
            Argument value = null;
            if (user?.Attribute(name) is { } given)
                value = ResolveText(given, scope);
            else if (defaultValue != null)
                value = new(defaultValue, scope, root);
            if (value != null)
                arguments[name] = value;
        }
        return names;
    }

    /// <summary>Applies the attributes and child elements of an element to its object.</summary>
    void ApplyElement(
        ObjectPlan plan,
        XElement element,
        Scope scope,
        bool isRoot,
        HashSet<string> parameters = null,
        bool skipChildren = false
    )
    {
        foreach (var attribute in element.Attributes())
        {
            string name = attribute.Name.LocalName;
            // These attributes are for the template, not for the object: a condition, the parameters, and their values.
            bool isForTemplate = name == "if" || name == "parameters" && isRoot || parameters?.Contains(name) == true;
            if (isForTemplate || ResolveText(attribute, scope) is not { } value)
                continue;
            try
            {
                ApplyAttribute(plan, name, value, scope, isRoot);
            }
            catch (FormatException e)
            {
                AddProblem(scope, attribute, e.Message);
            }
        }

        foreach (var inner in element.Elements())
            switch (inner.Name.LocalName)
            {
                case "Data":
                    break; // Names for data paths, which only the content builder needs.
                case "Add":
                    CompileAddElement(plan, inner, scope);
                    break;
                case "Set":
                    CompileSetElement(plan, component: null, inner, scope);
                    break;
                case "Each":
                    string partName = (string)inner.Attribute("part");
                    foreach (var part in GetDescendants(plan).Where(p => p.Name == partName).ToArray())
                        ApplyElement(part, inner, scope, isRoot: false, parameters: ["part"]);
                    break;
                default:
                    if (!skipChildren)
                        AddElement(inner, scope, plan, plan.Children, plan.IsUi);
                    break;
            }
    }

    /// <summary>Adds the component of an <c>Add</c> element, with its attributes and <c>Set</c> elements.</summary>
    void CompileAddElement(ObjectPlan plan, XElement element, Scope scope)
    {
        string type = ResolveText(element.Attribute("is"), scope)?.Text ?? "";
        var component = AddComponent(type, element, scope, plan);
        if (component == null)
            return;

        foreach (var attribute in element.Attributes())
            if (attribute.Name != "is" && ResolveText(attribute, scope) is { } value)
                _deferredBindings.Add(new(plan, component, attribute.Name.LocalName, value));
        foreach (var set in element.Elements("Set"))
            CompileSetElement(plan, component, set, scope);
    }

    void CompileSetElement(ObjectPlan plan, ComponentPlan component, XElement set, Scope scope)
    {
        if ((string)set.Attribute("field") is { } field)
            _deferredBindings.Add(new(plan, component, field, new Argument("", scope, set), set));
        else
            AddProblem(scope, set, "The attribute \"field\" is missing.");
    }

    ComponentPlan AddComponent(string name, XObject source, Scope scope, ObjectPlan plan)
    {
        if (library.Types.Find(name) is not { } type)
        {
            AddProblem(scope, source, $"There is no template, model or component \"{name}\".");
            return null;
        }

        var component = new ComponentPlan(type);
        plan.Components.Add(component);
        _components.Add((component, scope.File, ((System.Xml.IXmlLineInfo)source).LineNumber));

        // The element that uses a template can turn it into a row. Existing parts, such as the close button of a frame,
        // then keep their position.
        if (type.IsSubclassOf(typeof(LayoutGroup)))
            plan.Children.ForEach(IgnoreInLayout);
        return component;
    }

    static void IgnoreInLayout(ObjectPlan plan)
    {
        if (plan.HasOwnRect && plan.Parent?.Components.Exists(c => c.Type.IsSubclassOf(typeof(LayoutGroup))) == true)
            SetLayoutMember(plan, nameof(LayoutElement.IgnoreLayout), true);
    }

    void ApplyAttribute(ObjectPlan plan, string name, Argument value, Scope scope, bool isRoot)
    {
        string text = value.Text;
        switch (name)
        {
            case "name":
                plan.Name = text;
                if (!scope.Names.TryAdd(text, plan))
                    throw new FormatException($"Duplicate object name \"{text}\".");
                ReportValue(value, ObjectName, text);
                break;
            case "is":
                foreach (string type in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                    AddComponent(type, value.Source, scope, plan);
                break;
            case "active" when IsBindingText(text):
                AddBinder(plan, typeof(SceneObject), "active", value);
                break;
            case "active":
                plan.IsActive = (bool)ValueParser.Parse(text, typeof(bool));
                break;
            case "layer":
                plan.Layer = text;
                break;
            case "tag":
                plan.Tag = text;
                break;
            case "rect":
                plan.Rect = RectPlacement.Parse(text);
                // A row or grid does not move objects with their own position. The position of a template's root is
                // only a default, so the row or grid that uses the template can still move it.
                plan.HasOwnRect |= !isRoot;
                IgnoreInLayout(plan);
                break;
            case "tall":
                SetComponentMember(
                    plan,
                    typeof(PortraitPlacement),
                    nameof(PortraitPlacement.PortraitPlace),
                    RectPlacement.Parse(text)
                );
                break;
            case "pivot":
                plan.Rect = plan.Rect.WithPivot(
                    (System.Numerics.Vector2)ValueParser.Parse(text, typeof(System.Numerics.Vector2))
                );
                break;
            case "size":
                SetSize(plan, text);
                break;
            default:
                _deferredBindings.Add(new(plan, Component: null, name, value));
                break;
        }
    }

    /// <summary>
    /// Sets the preferred size in a row or grid, such as "320x96". "*" takes the remaining space, and a missing width
    /// or height is not set.
    /// </summary>
    static void SetSize(ObjectPlan plan, string text)
    {
        if ((text == "*" ? "*x*" : text).Split('x') is not [var width, var height])
            throw new FormatException($"\"{text}\" is not a size. Examples: 320x96, *x96, *.");
        SetSide(width, nameof(LayoutElement.PreferredWidth), nameof(LayoutElement.FlexibleWidth));
        SetSide(height, nameof(LayoutElement.PreferredHeight), nameof(LayoutElement.FlexibleHeight));

        void SetSide(string side, string preferredMember, string flexibleMember)
        {
            const float notSet = -1;
            var (preferred, flexible) = side switch
            {
                "*" => (notSet, 1),
                "" => (notSet, notSet),
                _ => ((float)ValueParser.Parse(side, typeof(float)), 0),
            };
            SetLayoutMember(plan, preferredMember, preferred);
            SetLayoutMember(plan, flexibleMember, flexible);
        }
    }

    static void SetLayoutMember(ObjectPlan plan, string member, object value) =>
        SetComponentMember(plan, typeof(LayoutElement), member, value);

    /// <summary>Sets a member of a component. The component is added if the object does not have it yet.</summary>
    static void SetComponentMember(ObjectPlan plan, Type type, string member, object value)
    {
        var component = plan.Components.Find(c => c.Type == type);
        if (component == null)
        {
            component = new(type);
            plan.Components.Add(component);
        }
        component.Settings.Add(new(AuthoredMembers.GetForType(type).FindMember(member), value));
    }

    // ---- texts ----

    // "{0}" does not match, because it is a placeholder in format strings.
    [GeneratedRegex(@"\{([A-Za-z_]\w*)\}")]
    private static partial Regex Parameter { get; }

    /// <summary>
    /// Returns an attribute's text with parameters replaced by their values. Returns null if the text is only a
    /// parameter that has no value.
    /// </summary>
    Argument ResolveText(XAttribute attribute, Scope scope)
    {
        if (attribute == null)
            return null;
        string text = attribute.Value;
        var match = Parameter.Match(text);
        if (!match.Success)
            return new(text, scope, attribute);
        if (match.Length == text.Length)
            return scope.Arguments.GetValueOrDefault(match.Groups[1].Value);

        var bound = IsBindingText(text)
            ? null
            : Parameter.Matches(text).FirstOrDefault(m => IsBindingText(GetArgument(m)));
        if (bound == null)
            return new(Parameter.Replace(text, GetArgument), scope, attribute);

        // This parameter's value is a binding, so the whole text becomes one: "Lv {level}" becomes "@Level Lv {0}".
        string pattern = Parameter.Replace(text, m => m.Value == bound.Value ? "{0}" : GetArgument(m));
        return new($"{GetArgument(bound)} {pattern}", scope, attribute);

        string GetArgument(Match m) => scope.Arguments.GetValueOrDefault(m.Groups[1].Value)?.Text ?? "";
    }

    // ---- bound values ----

    static bool IsBindingText(string text) => text.StartsWith(BindsAttribute.BindingPrefix, StringComparison.Ordinal);

    /// <summary>Adds the component that binds this member to data. Returns false if there is none.</summary>
    bool AddBinder(ObjectPlan plan, Type owner, string member, Argument value)
    {
        var (type, attribute) = library.Types.FindBinder(owner, member);
        if (type == null)
            return false;

        var binder = new ComponentPlan(type);
        var members = AuthoredMembers.GetForType(type);
        if (attribute.FlagMember != null)
            binder.Settings.Add(new(members.FindMember(attribute.FlagMember), true));
        var binding = members.FindMember(BindsAttribute.BindingMember);
        object parsed = ValueParser.Parse(value.Text[BindsAttribute.BindingPrefix.Length..], binding.Type);
        binder.Settings.Add(new(binding, parsed));
        ReportValue(value, binding.Info, parsed, type);
        plan.Components.Add(binder);
        return true;
    }

    // ---- values ----

    void ApplyDeferredBinding(DeferredBinding binding)
    {
        var (plan, component, name, value, records) = binding;
        try
        {
            var (target, member) = FindMember(plan, component, name);
            if (member == null)
                throw new FormatException($"There is no member \"{name}\" in {DescribeTarget(plan, component)}.");

            bool isBinding = records == null && target != null && IsBindingText(value.Text);
            if (isBinding && AddBinder(plan, target.Type, member.Name, value))
                return;

            object planned =
                records != null
                    ? ParseRecords(records, member.Type, value.Scope, plan)
                    : ParseValue(value, member, plan);
            var settings = target?.Settings ?? plan.TransformSettings;
            settings.Add(new(member, planned));
        }
        catch (FormatException e)
        {
            AddProblem(value.Scope, value.Source, e.Message);
        }
    }

    /// <summary>Names the component or, if it is null, all components of the object, for an error message.</summary>
    static string DescribeTarget(ObjectPlan plan, ComponentPlan component)
    {
        if (component != null)
            return component.Type.Name;
        return plan.Components.Count == 0
            ? "an object without components"
            : string.Join(", ", plan.Components.Select(c => c.Type.Name));
    }

    /// <summary>
    /// Finds a member of the component or, if it is null, of any component of the object or its transform. The returned
    /// component is null for the transform.
    /// </summary>
    static (ComponentPlan, AuthoredMember) FindMember(ObjectPlan plan, ComponentPlan component, string name)
    {
        if (component != null)
            return (component, AuthoredMembers.GetForType(component.Type).FindMember(name));
        foreach (var c in plan.Components)
            if (AuthoredMembers.GetForType(c.Type).FindMember(name) is { } member)
                return (c, member);

        var transformType = plan.IsUi ? typeof(RectTransform) : typeof(Transform);
        return (null, AuthoredMembers.GetForType(transformType).FindMember(name));
    }

    object ParseValue(Argument value, AuthoredMember member, ObjectPlan plan)
    {
        var type = member.Type;
        if (IsReferenceType(type))
            return ResolveReference(value, type, plan);
        if (typeof(Delegate).IsAssignableFrom(type))
            return ParseCall(value.Text, value, type, plan);
        if (type == typeof(ActionList))
            return ParseCalls(value, plan);
        if (ValueParser.FindItemType(type) is { } item && IsReferenceType(item))
        {
            var names = value.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            return new ListValue(
                type,
                [.. names.Select(name => ResolveReference(value with { Text = name }, item, plan))]
            );
        }

        object parsed;
        try
        {
            parsed = ValueParser.Parse(value.Text, type);
        }
        catch (MissingAssetException e) when (type.IsInstanceOfType(e.Fallback))
        {
            AddProblem(value.Scope, value.Source, e.Message);
            return e.Fallback;
        }
        ReportValue(value, member.Info, parsed);
        return parsed;
    }

    void ReportValue(Argument value, MemberInfo member, object parsed, Type binder = null) =>
        library.OnValueRead?.Invoke(
            new(value.Scope.File, ((System.Xml.IXmlLineInfo)value.Source).LineNumber, member, parsed)
            {
                Binder = binder,
                Template = _name,
                Owner = value.Source.Parent,
            }
        );

    static bool IsReferenceType(Type type) =>
        typeof(EngineObject).IsAssignableFrom(type) || type.IsInterface && !type.IsGenericType;

    ObjectValue ResolveReference(Argument value, Type type, ObjectPlan plan)
    {
        var found =
            FindObject(value.Text, value.Scope, plan)
            ?? throw new FormatException($"There is no object \"{value.Text}\".");
        if (type != typeof(SceneObject) && !HasComponent(found, type))
            throw new FormatException($"\"{value.Text}\" has no {type.Name}.");
        return new(found.Index, type);
    }

    static bool HasComponent(ObjectPlan plan, Type type) =>
        type.IsAssignableFrom(plan.IsUi ? typeof(RectTransform) : typeof(Transform))
        || plan.Components.Any(c => type.IsAssignableFrom(c.Type));

    /// <summary>
    /// Finds an object by "this", by "root" (the outermost object of the template), or by a name or path. Searches the
    /// template that contains the text, and then those in which it is used.
    /// </summary>
    static ObjectPlan FindObject(string path, Scope scope, ObjectPlan plan)
    {
        if (path == "this")
            return plan;
        if (path == "root")
            return scope.Root;
        var names = path.Split('/');
        for (var s = scope; s != null; s = s.Outer)
        {
            // Names from the template's own file come before those in other templates and models that it uses.
            var found = s.Names.GetValueOrDefault(names[0]);
            if (found == null && s.Root?.Name == names[0])
                found = s.Root;
            found ??= FindDescendant(s.Root, names[0]);

            for (int i = 1; i < names.Length && found != null; i++)
                found = FindDescendant(found, names[i]);
            if (found != null)
                return found;
        }
        return null;
    }

    /// <summary>Finds an object by name, first among the children, then further below. Null if there is none.</summary>
    static ObjectPlan FindDescendant(ObjectPlan plan, string name) =>
        plan?.Children.Find(c => c.Name == name)
        ?? plan?.Children.Select(c => FindDescendant(c, name)).FirstOrDefault(c => c != null);

    static IEnumerable<ObjectPlan> GetDescendants(ObjectPlan plan) =>
        plan.Children.SelectMany(c => GetDescendants(c).Prepend(c));

    object ParseRecords(XElement set, Type type, Scope scope, ObjectPlan plan)
    {
        var item = ValueParser.FindItemType(type);
        if (item == null)
            return ParseRecord(set, type, scope, plan); // A single record, whose members are attributes of the Set element.
        return new ListValue(type, [.. set.Elements().Select(e => ParseRecord(e, item, scope, plan))]);
    }

    RecordValue ParseRecord(XElement element, Type type, Scope scope, ObjectPlan plan)
    {
        var record = new RecordValue(type);
        var members = AuthoredMembers.GetForType(type);
        foreach (var attribute in element.Attributes())
        {
            if (attribute.Name == "field" || ResolveText(attribute, scope) is not { } value)
                continue;
            try
            {
                var member =
                    members.FindMember(attribute.Name.LocalName)
                    ?? throw new FormatException($"{type.Name} has no member \"{attribute.Name}\".");
                record.Settings.Add(new(member, ParseValue(value, member, plan)));
            }
            catch (FormatException e)
            {
                AddProblem(scope, attribute, e.Message);
            }
        }

        foreach (var inner in element.Elements("Set"))
            if (members.FindMember((string)inner.Attribute("field") ?? "") is { } member)
                record.Settings.Add(new(member, ParseRecords(inner, member.Type, scope, plan)));
            else
                AddProblem(scope, inner, $"{type.Name} has no member \"{(string)inner.Attribute("field")}\".");
        return record;
    }

    // ---- calls ----

    [GeneratedRegex(@"^(?:([\w/]+)\.)?(\w+)(?:\((.*)\))?$")]
    private static partial Regex CallText { get; }

    CallList ParseCalls(Argument value, ObjectPlan plan) =>
        new([
            .. value
                .Text.Split(';', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(c => ParseCall(c, value, typeof(Action), plan)),
        ]);

    /// <summary>Finds the method on the named object or, without a name, on this object or a parent.</summary>
    CallValue ParseCall(string text, Argument value, Type delegateType, ObjectPlan start)
    {
        var match = CallText.Match(text);
        if (!match.Success)
            throw new FormatException($"\"{text}\" is not a call. Write Method, object.Method or Method('text').");
        string owner = match.Groups[1].Value;
        string name = match.Groups[2].Value;
        string inner = match.Groups[3].Value;
        string[] words = inner == "" ? [] : inner.Split(',', StringSplitOptions.TrimEntries);

        var from = owner == "" ? start : FindObject(owner, value.Scope, start);
        if (from == null)
            throw new FormatException($"There is no object \"{owner}\".");
        for (var plan = from; plan != null; plan = owner == "" ? plan.Parent : null)
            foreach (var component in plan.Components)
                if (FindMethod(component.Type, name, words.Length, delegateType) is { } method)
                    return new(plan.Index, component.Type, method, ParseArguments(method, words), delegateType);
        throw new FormatException(
            $"There is no matching method \"{name}\" on {(owner == "" ? "this object or its parents" : $"\"{owner}\"")}."
        );
    }

    static object[] ParseArguments(MethodInfo method, string[] words)
    {
        var parameters = method.GetParameters();
        return [.. words.Select((word, i) => ValueParser.Parse(word.Trim('\''), parameters[i].ParameterType))];
    }

    static MethodInfo FindMethod(Type type, string name, int argumentCount, Type delegateType)
    {
        const BindingFlags own =
            BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        int eventParameterCount = delegateType.GetMethod("Invoke").GetParameters().Length;
        for (var t = type; t != null && t != typeof(Component); t = t.BaseType)
            foreach (var method in t.GetMethods(own).Where(method => method.Name == name))
            {
                int parameterCount = method.GetParameters().Length;
                bool canTakeEventParameters = argumentCount == 0 && parameterCount == eventParameterCount;
                if (parameterCount == argumentCount || canTakeEventParameters)
                    return method;
            }
        // Destroy is the only method of Component itself that templates can call.
        bool isDestroy =
            type.IsSubclassOf(typeof(Component)) && name == nameof(Component.Destroy) && argumentCount == 0;
        return isDestroy ? typeof(Component).GetMethod(name) : null;
    }
}

/// <summary>Creates an <see cref="ActionList"/> whose calls go to objects of the same instance.</summary>
sealed class CallList(IReadOnlyList<CallValue> calls) : PlannedValue
{
    public IReadOnlyList<CallValue> Calls => calls;

    protected override object Resolve(SceneObject[] objects)
    {
        var list = new ActionList();
        foreach (var call in calls)
            list.Add((Action)ResolveValue(call, objects));
        return list;
    }
}
