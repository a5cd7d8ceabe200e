namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Engine;

/// <summary>A torch for everything whose material does not name one of its own.</summary>
public sealed class FakeLight : Component
{
    /// <summary>Where the light is, and how far it reaches.</summary>
    Vector4 worldPosAndRnage;

    [Authored("range")]
    float _range;

    protected override void Frame()
    {
        worldPosAndRnage = new(Transform.Position, _range);
        Material.SetGlobalVector("_CharacterPos", worldPosAndRnage);
    }
}

/// <summary>On lights of pieces that also serve below the ways, where nothing should shine.</summary>
[Unused]
public sealed class LightHelper : Component
{
    const float MainLevel = -100;

    protected override void Started()
    {
        if (Transform.Position.Y < MainLevel)
            Object.Destroy();
    }
}
