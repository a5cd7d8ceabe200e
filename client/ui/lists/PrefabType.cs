namespace Korvo.UI;

/// <summary>Tells whether an element that shows one thing could as well show another.</summary>
/// <param name="TypeIndex">The variant in which things of the class are shown, 0 for none.</param>
public readonly record struct PrefabType(Type ObjectType, int TypeIndex);
