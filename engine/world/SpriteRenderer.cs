namespace Korvo.Engine;

using System.Numerics;

/// <summary>
/// Shows an unlit image in the world, centred on its object. It faces a camera that looks in the same direction as the
/// object.
/// </summary>
public sealed class SpriteRenderer : Renderer
{
    public const float PixelsPerMetre = 100;

    DrawGroup _group;

    [Authored("picture")]
    public Sprite Sprite { get; set; }
    public Color Color { get; set; } = Color.White;

    Matrix4x4 Place =>
        Matrix4x4.CreateScale(new Vector3((Sprite?.Size ?? default) / PixelsPerMetre, 1)) * Transform.LocalToWorld;

    internal override Surface Surface =>
        GetUnlitSurface(Color) with
        {
            MapUse = TextureMapUse.Paint,
            Map = new(Sprite, new(1, 1, 0, 0)),
        };

    internal override DrawGroup UpdateGroup()
    {
        if (Sprite == null)
            return null;
        _group ??= new(Mesh.Quad, [Transform], [], this);
        _group.Update();
        _group.Matrices[0] = Place;
        return _group;
    }
}
