namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows what stands below it as windows do while they come and go, with models of every kind, and ends after these few
/// frames. The driver compiles a shader when it is first used, which can take half a second for one window; behind a
/// loading screen nobody minds.
/// </summary>
public sealed class Rehearsal : Component
{
    static readonly (float Alpha, float Scale)[] Acts = [(1, 1), (0.5f, 1), (0.5f, 0.9f), (0.5f, 0.4f)];

    readonly bool _isBehind = Canvas.Cover;
    int _act;

    /// <summary>Any picture, for the models to wear.</summary>
    public Sprite Picture { get; set; }
    public ModelView View { get; set; }

    protected override void Created()
    {
        var figure = new Mesh("figure", Mesh.Quad.Vertices, Mesh.Quad.Indices) { HasOutline = true };
        Material AddOne()
        {
            var renderer = new SceneObject("model", View.Transform).Add<MeshRenderer>();
            renderer.Mesh = figure;
            return renderer.Material;
        }
        AddOne().SetFloat("_Alpha", 0.5f);
        AddOne().SetTexture("_HeraldicTextureA", Picture);
        AddOne().Shader = Shader.Unlit;
        new SceneObject("sprite", View.Transform).Add<SpriteRenderer>().Sprite = Picture;
    }

    protected override void Frame()
    {
        if (_isBehind && !Canvas.Cover)
        {
            Object.Destroy(); // too late: the player would see it
            return;
        }
        // The first act compiles what the next screen needs too. The others have time until the hurry is over.
        if (_act > 0 && Device.IsHurried)
            return;
        Device.MustDraw = true;
        if (_act == Acts.Length)
        {
            View.Aim().Render(); // as portraits are taken
            Object.Destroy();
            return;
        }
        var (alpha, scale) = Acts[_act++];
        Object.GetOrAdd<CanvasGroup>().Alpha = alpha;
        foreach (var child in Transform.Children)
            child.LocalScale = new Vector3(scale);
    }
}
