namespace Korvo.Presentation;

using Korvo.Engine;

/// <summary>Uses the model below this object as the shape of each particle.</summary>
public sealed class ParticleShape : Component
{
    protected override void Created()
    {
        var model = Object.GetDown<MeshRenderer>()[0];
        Get<ParticleSystem>().Shape = model.Mesh;
        model.Object.SetActive(false);
    }
}
