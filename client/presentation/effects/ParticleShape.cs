namespace Korvo.Presentation;

using Korvo.Engine;

/// <summary>Makes each particle of its system look like the model below it.</summary>
public sealed class ParticleShape : Component
{
    protected override void Created()
    {
        var model = Object.GetDown<MeshRenderer>()[0];
        Get<ParticleSystem>().Shape = model.Mesh;
        model.Object.SetActive(false);
    }
}
