namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Darkens the world around one object.</summary>
public interface IStencilFaderController
{
    bool IsFaderActive { get; }
    void ShowFader(SceneObject objectToSelect);
    void HideFader();
}
