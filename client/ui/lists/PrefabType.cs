namespace Korvo.UI;

/// <summary>
/// The type of an object for the choice of a template. An element can be reused for any object of the same type.
/// </summary>
/// <param name="TypeIndex">The template variant for the object; 0 if it has none.</param>
public readonly record struct PrefabType(Type ObjectType, int TypeIndex);
