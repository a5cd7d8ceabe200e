namespace Korvo.Engine;

/// <summary>
/// Marks a component that binds a member of another component to the game's data. Where a template sets that member to
/// "@PATH", this component is added to the object, and its "binding" member receives the path.
/// </summary>
/// <param name="owner">
/// The class that has the bound member, or <see cref="SceneObject"/> for members of the object itself.
/// </param>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true, Inherited = false)]
public sealed class BindsAttribute(Type owner, string member) : Attribute
{
    public const string BindingPrefix = "@";
    public const string BindingMember = "binding";

    public Type Owner => owner;
    public string BoundMember => member;

    /// <summary>A bool member of this component that is set to true for this kind of binding.</summary>
    public string FlagMember { get; init; }
}
