namespace Korvo.Workshop;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Records a part of the arena as a series of pictures, as the player sees it, so that people can check an effect.
/// </summary>
public sealed class EffectRecorder(
    ClientServerPair pair,
    string name,
    int pictures = 7,
    int width = 216,
    int height = 190
)
{
    const float ScreenHeight = 720;

    readonly ContactSheet _sheet = new(name, pictures, width, height);

    /// <param name="advanceTime">Called before each picture with its number, to let the time until then pass.</param>
    public void Record(string caption, Vector3 lookAt, Action<int> advanceTime)
    {
        var eye = Camera.Main;
        var camera = new SceneObject("Film").AddComponent<Camera>();
        using var target = new RenderTexture(width, height);
        camera.TargetTexture = target;
        camera.Lighting = eye.Lighting;
        camera.CullingMask = eye.CullingMask;
        camera.Background = eye.Background;
        camera.Clear = ClearMode.Color;
        camera.Fov = eye.Fov * height / ScreenHeight; // the same scale as on the player's screen
        camera.Transform.Position = eye.Transform.Position;
        camera.Transform.LookAt(lookAt);

        for (int i = 0; i < pictures; i++)
        {
            advanceTime(i);
            camera.Render();
            using var picture = target.ToSprite(name);
            _sheet.AddPicture(i == 0 ? caption : "", picture.ToPng());
        }
        camera.Object.Destroy();
    }

    public void Save() => _sheet.Save();

    /// <summary>Lets this time pass in a single frame.</summary>
    public void Wait(float seconds) => pair.Wait(seconds);
}
