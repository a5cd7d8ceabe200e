namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Makes the graphics driver compile all shaders while the loading screen is shown. Later, this could delay a window by
/// half a second. For a few frames, draws its children as windows are drawn while they open and close, and models with
/// all kinds of materials. Then destroys its object.
/// </summary>
public sealed class Rehearsal : Component
{
    /// <summary>How windows are drawn while they open and close. Each combination can need other shaders.</summary>
    static readonly (float Alpha, float Scale)[] Steps = [(1, 1), (0.5f, 1), (0.5f, 0.9f), (0.5f, 0.4f)];

    readonly bool _startedCovered = Canvas.Cover;
    int _step;

    /// <summary>Any image, as a texture for the models.</summary>
    public Sprite Picture { get; set; }
    public ModelView View { get; set; }

    protected override void Created()
    {
        // One model for each kind of material, so that the driver compiles its shader, and that of the outline.
        var figure = new Mesh("figure", Mesh.Quad.Vertices, Mesh.Quad.Indices) { HasOutline = true };
        AddModel().SetFloat("_Alpha", 0.5f);
        AddModel().SetTexture("_HeraldicTextureA", Picture);
        AddModel().Shader = Shader.Unlit;
        new SceneObject("sprite", View.Transform).AddComponent<SpriteRenderer>().Sprite = Picture;

        Material AddModel()
        {
            var renderer = new SceneObject("model", View.Transform).AddComponent<MeshRenderer>();
            renderer.Mesh = figure;
            return renderer.Material;
        }
    }

    protected override void Frame()
    {
        bool hasLoadingScreenClosed = _startedCovered && !Canvas.Cover;
        if (hasLoadingScreenClosed)
        {
            Object.Destroy(); // Otherwise the player would see the sample window.
            return;
        }

        // The first step runs at once, because the next screen needs its shaders. The others wait until loading ends.
        if (_step > 0 && Device.IsLoadingBoosted)
            return;

        Device.ForceDraw = true; // Only for this frame.
        if (_step == Steps.Length)
        {
            View.UpdateCamera().Render(); // Compiles the shaders for portraits.
            Object.Destroy();
            return;
        }

        // Draws the sample window like one that opens or closes, so that the driver compiles the shaders for this.
        var (alpha, scale) = Steps[_step];
        _step++;
        Object.GetOrAddComponent<CanvasGroup>().Alpha = alpha;
        foreach (var child in Transform.Children)
            child.LocalScale = new Vector3(scale);
    }
}
