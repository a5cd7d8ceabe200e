namespace Korvo.Game.Labyrinth;

using System.Numerics;
using Korvo.Engine;

/// <summary>A torch. It lights all materials that do not define their own light position.</summary>
public sealed class FakeLight : Component
{
    /// <summary>The position of the light, and in W its range.</summary>
    Vector4 worldPosAndRnage;

    [Authored("range")]
    float _range;

    protected override void Frame()
    {
        worldPosAndRnage = new(Transform.Position, _range);
        Material.SetGlobalVector("_CharacterPos", worldPosAndRnage);
    }
}

/// <summary>Removes the light of a piece that is placed below the paths, where nothing should be lit.</summary>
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
