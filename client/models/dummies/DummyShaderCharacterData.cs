namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>
/// Provides the renderers of the model that is loaded into the <see cref="DummyController"/> on this object.
/// </summary>
public sealed class DummyShaderCharacterData : Component
{
    DummyController _dummyController;
    Renderer[] _renderers = [];

    [Unused]
    public Renderer[] GetRenderers() => _renderers;

    protected override void Started()
    {
        _dummyController = GetComponent<DummyController>();
        _dummyController.IsModelLoaded.Subscribe(OnModelChanged);
    }

    protected override void Destroyed() => _dummyController?.IsModelLoaded.Unsubscribe(OnModelChanged);

    void OnModelChanged(bool isLoaded) => _renderers = isLoaded ? _dummyController.BodyParts : [];
}
