namespace Korvo.Engine;

/// <summary>Whether a new scene replaces the loaded ones or is added to them.</summary>
public enum SceneLoadMode
{
    Single,
    Additive,
}
