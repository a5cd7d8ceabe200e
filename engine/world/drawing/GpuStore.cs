/*
 * Keeps a graphics-card copy for each mesh, sprite and scratch size that drawing asks for, and a
 * picture for each render texture. The first three sit on shelves that stamp an entry with the
 * current frame whenever it is fetched, so BeginFrame must run once per frame to advance that
 * clock and drop stale entries. Pictures of render textures do not age: they stay until their
 * texture is disposed or the whole store is.
 */
namespace Korvo.Engine;

using Raylib_cs;

/// <summary>
/// The meshes and textures on the graphics card. They are created on first use, and freed when they have not been used
/// for a long time.
/// </summary>
sealed unsafe class GpuStore : IDisposable
{
    const int FramesUntilForgotten = 600;

    readonly Shelf<Mesh, GpuMesh> _meshes = new(mesh => new(mesh), gpu => gpu.Free());
    /// <summary>
    /// Wrapping is set on the texture itself, so a sprite drawn both repeated and clamped is
    /// uploaded twice.
    /// </summary>
    readonly Shelf<(Sprite Sprite, bool Repeats), uint> _sprites = new(
        key => Upload(key.Sprite, key.Repeats),
        Rlgl.UnloadTexture
    );
    readonly Shelf<(int Width, int Height), GpuPicture> _scratch = new(
        size => new(size.Width, size.Height),
        picture => picture.Free()
    );
    readonly Dictionary<RenderTexture, GpuPicture> _targets = [];
    int _frame;

    /// <summary>Since the start of the frame, for measurements.</summary>
    public int DrawCalls { get; set; }
    public int Triangles { get; private set; }

    public void BeginFrame()
    {
        Triangles = 0;
        DrawCalls = 0;
        foreach (var (texture, picture) in _targets)
        {
            if (!texture.IsDisposed)
                continue;
            picture.Free();
            // With the id back at 0, IdOf reports nothing to draw instead of a freed texture.
            texture.TextureId = 0;
            _targets.Remove(texture);
        }
        _frame++;
        // The sweep runs only at multiples of 600. At frame 1200 it frees what was last used in
        // frame 599 or earlier; an entry used in frame 600 stays until frame 1800.
        if (_frame % FramesUntilForgotten == 0)
            Forget(_frame - FramesUntilForgotten);
    }

    public void Draw(DrawGroup group, bool withUnseen = false)
    {
        // A part set on the group wins over withUnseen. Otherwise the range starts at index 0, so
        // the seen indices must come first in the mesh.
        var part = group.Part ?? new(0, withUnseen ? group.Mesh.Indices.Length : group.Mesh.SeenIndices);
        _meshes.Get(group.Mesh, _frame).Draw(group.Mesh, part);
        DrawCalls++;
        Triangles += part.Count / 3;
    }

    /// <summary>0 if there is nothing to draw.</summary>
    public uint IdOf(Texture texture, bool repeats) =>
        texture is Sprite sprite ? _sprites.Get((sprite, repeats), _frame) : (texture as RenderTexture)?.TextureId ?? 0;

    /// <summary>A render target for temporary use. The next call with the same size returns the same one.</summary>
    public GpuPicture Scratch(int width, int height) => _scratch.Get((width, height), _frame);

    public GpuPicture PictureOf(RenderTexture target)
    {
        if (!_targets.TryGetValue(target, out var picture))
        {
            picture = new(target.Width, target.Height);
            _targets[target] = picture;
        }
        target.TextureId = picture.TextureId;
        return picture;
    }

    static uint Upload(Sprite sprite, bool repeats)
    {
        if (sprite.RowsFromBelow(out int width, out int height) is not { } pixels)
        {
            Faults.Missing($"The texture \"{sprite}\" was released before it was drawn.");
            // The shelf stores this 0 like a real id, so the fault is not reported again while the
            // sprite stays in use.
            return 0;
        }
        uint id;
        fixed (byte* first = pixels)
            id = Rlgl.LoadTexture(first, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        int levels;
        Rlgl.GenTextureMipmaps(id, width, height, PixelFormat.UncompressedR8G8B8A8, &levels);
        Gl.Sample(id, repeats, hasSmallerCopies: true);
        return id;
    }

    void Forget(int usedBefore)
    {
        _meshes.Forget(usedBefore);
        _sprites.Forget(usedBefore);
        _scratch.Forget(usedBefore);
    }

    public void Dispose()
    {
        // Every frame number is below this limit, so the shelves are emptied.
        Forget(int.MaxValue);
        foreach (var (texture, picture) in _targets)
        {
            picture.Free();
            texture.TextureId = 0;
        }
        _targets.Clear();
    }

    sealed class Shelf<TKey, TCopy>(Func<TKey, TCopy> make, Action<TCopy> free)
    {
        readonly Dictionary<TKey, (TCopy Copy, int LastUse)> _copies = [];

        public TCopy Get(TKey key, int frame)
        {
            var copy = _copies.TryGetValue(key, out var known) ? known.Copy : make(key);
            // Written on a hit too, because this renews the last use.
            _copies[key] = (copy, frame);
            return copy;
        }

        public void Forget(int usedBefore)
        {
            foreach (var (key, (copy, lastUse)) in _copies)
            {
                if (lastUse >= usedBefore)
                    continue;
                free(copy);
                _copies.Remove(key);
            }
        }
    }
}
