namespace Korvo.Presentation;

using Korvo.Engine;

/// <summary>Uses the model below this object as the shape of each particle.</summary>
public sealed class ParticleShape : Component
{
    protected override void Created()
    {
        var model = Object.GetComponentsInChildren<MeshRenderer>()[0];
        GetComponent<ParticleSystem>().Shape = model.Mesh;
        model.Object.SetActive(false);
    }
}
