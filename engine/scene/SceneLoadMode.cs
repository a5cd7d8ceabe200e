namespace Korvo.Engine;

/// <summary>Whether a new scene takes the place of the others or joins them.</summary>
public enum SceneLoadMode
{
    Single,
    Additive,
}
