namespace Korvo.Engine;

using System.Linq.Expressions;
using System.Reflection;

/// <summary>The plan of one object in a template. All texts are parsed and all names resolved.</summary>
sealed class ObjectPlan
{
    public string Name = "";
    public string Tag;
    public string Layer;
    public bool IsUi;
    public bool IsActive = true;

    /// <summary>The model that creates this object, or null. The next plans are those of the model's nodes.</summary>
    public Model Model;
    public bool IsModelNode;
    public RectPlacement Rect = RectPlacement.Fill;
    public bool HasOwnRect;
    public ObjectPlan Parent;

    /// <summary>The position among all objects of the template. Parents come before their children.</summary>
    public int Index;
    public readonly List<ComponentPlan> Components = [];
    public readonly List<ObjectPlan> Children = [];

    /// <summary>The settings of the object's transform.</summary>
    public readonly List<Setting> TransformSettings = [];

    public void Build(Transform parent, SceneObject[] objects)
    {
        var o = CreateObject(parent, objects);
        o.Name = Name;
        objects[Index] = o;

        if (!IsActive)
            o.SetActive(false);
        if (Tag != null)
            o.Tag = Tag;
        if (Layer != null)
            o.Layer = LayerNames.GetLayer(Layer);
        if (IsUi)
            Rect.ApplyTo(o.Rect);
        foreach (var setting in TransformSettings)
            setting.Apply(o.Transform, objects);

        // The nodes of a model already have their MeshRenderer.
        for (int i = o.Components.Count; i < Components.Count; i++)
            o.AddComponent(Components[i].Type);
        foreach (var child in Children)
            child.Build(o.Transform, objects);
    }

    SceneObject CreateObject(Transform parent, SceneObject[] objects)
    {
        // The node was created together with its model. Only what the template adds to it is missing.
        if (IsModelNode)
            return objects[Index];
        if (Model != null)
            return Model.Build(parent, objects.AsSpan(Index + 1, Model.Nodes.Length));
        return new SceneObject(Name, parent, IsUi);
    }

    /// <summary>Applies the settings. All objects must exist before, because settings can refer to them.</summary>
    public void ApplySettings(SceneObject[] objects)
    {
        var o = objects[Index];
        // Build has created the components in the same order.
        for (int i = 0; i < Components.Count; i++)
            foreach (var setting in Components[i].Settings)
                setting.Apply(o.Components[i], objects);
        foreach (var child in Children)
            child.ApplySettings(objects);
    }
}

sealed record ComponentPlan(Type Type)
{
    public readonly List<Setting> Settings = [];
}

/// <summary>A member and its value. A <see cref="PlannedValue"/> is resolved when an instance is created.</summary>
sealed record Setting(AuthoredMember Member, object Value)
{
    public void Apply(object target, SceneObject[] objects)
    {
        try
        {
            Member.SetValue(target, PlannedValue.ResolveValue(Value, objects));
        }
        catch (Exception e)
        {
            Faults.Report(e.InnerException ?? e, $"{target.GetType().Name}.{Member.Name} could not be set");
        }
    }

    /// <summary>Returns the members that are set, also in nested records, and the methods that are called.</summary>
    public static IEnumerable<MemberInfo> GetMembers(IEnumerable<Setting> settings) =>
        settings.SelectMany(setting => GetMembers(setting.Value).Prepend(setting.Member.Info));

    static IEnumerable<MemberInfo> GetMembers(object value) =>
        value switch
        {
            RecordValue record => GetMembers(record.Settings),
            ListValue list => list.Items.SelectMany(GetMembers),
            CallList list => list.Calls.Select(call => call.Method),
            CallValue call => [call.Method],
            _ => [],
        };
}

/// <summary>A value that is different in each instance of the template.</summary>
abstract class PlannedValue
{
    protected abstract object Resolve(SceneObject[] objects);

    public static object ResolveValue(object value, SceneObject[] objects) =>
        value is PlannedValue planned ? planned.Resolve(objects) : value;
}

/// <summary>A reference to an object of the same instance, or to one of its components.</summary>
sealed class ObjectValue(int index, Type type) : PlannedValue
{
    protected override object Resolve(SceneObject[] objects) =>
        type == typeof(SceneObject) ? objects[index] : objects[index].GetComponent(type);
}

sealed class ListValue(Type type, IReadOnlyList<object> items) : PlannedValue
{
    public IReadOnlyList<object> Items => items;

    protected override object Resolve(SceneObject[] objects) =>
        ValueParser.CreateList(type, [.. items.Select(i => ResolveValue(i, objects))]);
}

/// <summary>A small object with settings, such as an item in a list. Each instance gets a new one.</summary>
sealed class RecordValue(Type type) : PlannedValue
{
    public readonly List<Setting> Settings = [];

    protected override object Resolve(SceneObject[] objects)
    {
        object record = Activator.CreateInstance(type, nonPublic: true);
        foreach (var setting in Settings)
            setting.Apply(record, objects);
        return record;
    }
}

/// <summary>A call of a component's method, with the arguments from the template.</summary>
sealed class CallValue(int index, Type component, MethodInfo method, object[] arguments, Type delegateType)
    : PlannedValue
{
    public MethodInfo Method => method;

    protected override object Resolve(SceneObject[] objects)
    {
        object owner = objects[index].GetComponent(component);
        if (arguments.Length == 0)
        {
            var direct = Delegate.CreateDelegate(delegateType, owner, method, throwOnBindFailure: false);
            bool hasSameParameters = direct != null;
            if (hasSameParameters)
                return direct;
        }

        // Unlike a direct delegate, this call does nothing after its owner was destroyed.
        Action call = () =>
        {
            if (EngineObject.Exists(owner))
                method.Invoke(owner, arguments);
        };
        return delegateType == typeof(Action) ? call : IgnoreArguments(delegateType, call);
    }

    /// <summary>Creates a handler for an event with parameters, for a method that does not take them.</summary>
    static Delegate IgnoreArguments(Type delegateType, Action call)
    {
        var parameters = delegateType
            .GetMethod("Invoke")
            .GetParameters()
            .Select(p => Expression.Parameter(p.ParameterType));
        return Expression.Lambda(delegateType, Expression.Invoke(Expression.Constant(call)), parameters).Compile();
    }
}
