namespace Korvo.Engine;

/// <summary>
/// Says that this component can keep a member of another one up to date. Where a template writes "@..." for that
/// member, one is added to the object, and its member authored as "binding" gets the text after the "@".
/// </summary>
/// <param name="owner">
/// The class of the component, or <see cref="SceneObject"/> for what belongs to the object itself.
/// </param>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class BindsAttribute(Type owner, string member) : Attribute
{
    public const string Sign = "@";
    public const string Member = "binding";

    public Type Owner => owner;
    public string BoundMember => member;

    /// <summary>A member of the binding component that is switched on for this use.</summary>
    public string With { get; init; }
}
