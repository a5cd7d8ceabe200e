namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Knows the renderers of whatever model its dummy holds.</summary>
public sealed class DummyShaderCharacterData : Component
{
    DummyController _dummyController;
    Renderer[] _renderers = [];

    [Unused]
    public Renderer[] GetRenderers() => _renderers;

    protected override void Started()
    {
        _dummyController = Get<DummyController>();
        _dummyController.IsModelLoaded.Subscribe(ModelChanged);
    }

    protected override void Destroyed() => _dummyController?.IsModelLoaded.Unsubscribe(ModelChanged);

    void ModelChanged(bool isLoaded) => _renderers = isLoaded ? _dummyController.BodyParts : [];
}
