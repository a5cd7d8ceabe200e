namespace Korvo.Engine;

using System.Linq.Expressions;
using System.Reflection;

/// <summary>An object as a template makes it again and again: all texts are read, all names found.</summary>
sealed class ObjectPlan
{
    public string Name = "";
    public string Tag;
    public string Layer;
    public bool IsUi;
    public bool IsActive = true;

    /// <summary>
    /// Stands in this object's place with all its nodes, whose plans follow this one; null for others.
    /// </summary>
    public Model Model;
    public bool IsModelNode;
    public RectText Rect = RectText.Fill;
    public bool HasOwnPlace;
    public ObjectPlan Parent;

    /// <summary>Its place among all objects of the template, parents before children.</summary>
    public int Index;
    public readonly List<ComponentPlan> Components = [];
    public readonly List<ObjectPlan> Children = [];

    /// <summary>What is set on the object's transform.</summary>
    public readonly List<Setting> Place = [];

    public void Build(Transform parent, SceneObject[] made)
    {
        var o = Make(parent, made);
        o.Name = Name;
        made[Index] = o;
        if (!IsActive)
            o.SetActive(false);
        if (Tag != null)
            o.Tag = Tag;
        if (Layer != null)
            o.Layer = Names.Layer(Layer);
        if (IsUi)
            Rect.ApplyTo(o.Rect);
        foreach (var setting in Place)
            setting.Apply(o.Transform, made);
        for (int i = o.Components.Count; i < Components.Count; i++)
            o.Add(Components[i].Type);
        foreach (var child in Children)
            child.Build(o.Transform, made);
    }

    SceneObject Make(Transform parent, SceneObject[] made)
    {
        // A node stands already, with its model and its renderer; only what the template adds is missing.
        if (IsModelNode)
            return made[Index];
        if (Model != null)
            return Model.Build(parent, made.AsSpan(Index + 1, Model.Nodes.Length));
        return new SceneObject(Name, parent, IsUi);
    }

    /// <summary>Once all objects stand: fields may refer to any of them.</summary>
    public void Fill(SceneObject[] made)
    {
        var o = made[Index];
        for (int i = 0; i < Components.Count; i++)
            foreach (var setting in Components[i].Settings)
                setting.Apply(o.Components[i], made);
        foreach (var child in Children)
            child.Fill(made);
    }
}

sealed record ComponentPlan(Type Type)
{
    public readonly List<Setting> Settings = [];
}

/// <summary>One member and the value that it gets: ready, or to be found among the objects just made.</summary>
sealed record Setting(AuthoredMember Member, object Value)
{
    public void Apply(object target, SceneObject[] made)
    {
        try
        {
            Member.Set(target, PlannedValue.Of(Value, made));
        }
        catch (Exception e)
        {
            Faults.Report(e.InnerException ?? e, $"Setting {Member.Name} of {target.GetType().Name}");
        }
    }

    /// <summary>All that is set, down to the members of small records, and the methods that are called.</summary>
    public static IEnumerable<MemberInfo> Members(IEnumerable<Setting> settings) =>
        settings.SelectMany(setting => Members(setting.Value).Prepend(setting.Member.Info));

    static IEnumerable<MemberInfo> Members(object value) =>
        value switch
        {
            RecordValue record => Members(record.Settings),
            ListValue list => list.Items.SelectMany(Members),
            CallList list => list.Calls.Select(call => call.Method),
            CallValue call => [call.Method],
            _ => [],
        };
}

/// <summary>A value that is another one in every instance.</summary>
abstract class PlannedValue
{
    protected abstract object Find(SceneObject[] made);

    public static object Of(object value, SceneObject[] made) =>
        value is PlannedValue planned ? planned.Find(made) : value;
}

/// <summary>An object of the same instance, or one of its components.</summary>
sealed class ObjectValue(int index, Type type) : PlannedValue
{
    protected override object Find(SceneObject[] made) =>
        type == typeof(SceneObject) ? made[index] : made[index].Get(type);
}

sealed class ListValue(Type type, IReadOnlyList<object> items) : PlannedValue
{
    public IReadOnlyList<object> Items => items;

    protected override object Find(SceneObject[] made) => ValueText.ListOf(type, [.. items.Select(i => Of(i, made))]);
}

/// <summary>A small object of its own, such as one line of a list of settings.</summary>
sealed class RecordValue(Type type) : PlannedValue
{
    public readonly List<Setting> Settings = [];

    protected override object Find(SceneObject[] made)
    {
        object record = Activator.CreateInstance(type, true);
        foreach (var setting in Settings)
            setting.Apply(record, made);
        return record;
    }
}

/// <summary>A method of a component, to be called with what the template says.</summary>
sealed class CallValue(int index, Type component, MethodInfo method, object[] arguments, Type target) : PlannedValue
{
    public MethodInfo Method => method;

    protected override object Find(SceneObject[] made)
    {
        object owner = made[index].Get(component);
        if (arguments.Length == 0 && Delegate.CreateDelegate(target, owner, method, false) is { } direct)
            return direct;
        Action call = () =>
        {
            if (EngineObject.Exists(owner))
                method.Invoke(owner, arguments);
        };
        return target == typeof(Action) ? call : Ignoring(target, call);
    }

    // The event brings something that the method does not ask for.
    static Delegate Ignoring(Type target, Action call)
    {
        var parameters = target.GetMethod("Invoke").GetParameters().Select(p => Expression.Parameter(p.ParameterType));
        return Expression.Lambda(target, Expression.Invoke(Expression.Constant(call)), parameters).Compile();
    }
}
