namespace Korvo.UI;

/// <summary>Determines which template an object needs. An element can show any other object of the same type.</summary>
/// <param name="TypeIndex">The template variant for the object; 0 if it has none.</param>
public readonly record struct PrefabType(Type ObjectType, int TypeIndex);
