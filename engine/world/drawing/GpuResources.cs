namespace Korvo.Engine;

using Raylib_cs;

/// <summary>
/// The meshes and textures on the graphics card. They are created on first use, and freed when they have not been used
/// for a long time.
/// </summary>
sealed unsafe class GpuResources : IDisposable
{
    const int FramesUntilFreed = 600;

    readonly ResourceCache<Mesh, GpuMesh> _meshes = new(mesh => new(mesh), gpu => gpu.Free());
    readonly ResourceCache<(Sprite Sprite, bool Repeats), uint> _sprites = new(
        key => UploadSprite(key.Sprite, key.Repeats),
        Rlgl.UnloadTexture
    );
    readonly ResourceCache<(int Width, int Height), RenderTarget> _temporaryTargets = new(
        size => new(size.Width, size.Height),
        target => target.Free()
    );
    readonly Dictionary<RenderTexture, RenderTarget> _targets = [];
    int _frame;

    /// <summary>Since the start of the frame, for measurements.</summary>
    public int DrawCalls { get; set; }
    public int Triangles { get; private set; }

    public void BeginFrame()
    {
        Triangles = 0;
        DrawCalls = 0;

        foreach (var (texture, target) in _targets)
        {
            if (!texture.IsDisposed)
                continue;
            target.Free();
            texture.TextureId = 0;
            _targets.Remove(texture); // A dictionary allows this in a loop.
        }

        _frame++;
        if (_frame % FramesUntilFreed == 0)
            FreeUnusedSince(_frame - FramesUntilFreed);
    }

    /// <param name="includeHidden">Also draws the triangles that only cast shadows.</param>
    public void Draw(DrawGroup group, bool includeHidden = false)
    {
        var part = group.Part ?? new(0, includeHidden ? group.Mesh.Indices.Length : group.Mesh.VisibleIndexCount);
        var gpuMesh = _meshes.GetOrCreate(group.Mesh, _frame);
        gpuMesh.Draw(group.Mesh, part); // Uploads the vertices again if they have changed.
        DrawCalls++;
        Triangles += part.Count / 3;
    }

    /// <summary>0 if there is nothing to draw.</summary>
    public uint GetTextureId(Texture texture, bool repeats) =>
        texture is Sprite sprite
            ? _sprites.GetOrCreate((sprite, repeats), _frame)
            : (texture as RenderTexture)?.TextureId ?? 0;

    /// <summary>A render target for temporary use. The next call with the same size returns the same target.</summary>
    public RenderTarget GetTemporaryTarget(int width, int height) =>
        _temporaryTargets.GetOrCreate((width, height), _frame);

    public RenderTarget GetOrCreateRenderTarget(RenderTexture texture)
    {
        if (!_targets.TryGetValue(texture, out var target))
        {
            target = new(texture.Width, texture.Height);
            _targets[texture] = target;
            texture.TextureId = target.TextureId;
        }
        return target;
    }

    static uint UploadSprite(Sprite sprite, bool repeats)
    {
        if (sprite.ToBottomUpPixels(out int width, out int height) is not { } pixels)
        {
            Faults.ReportMissing($"The texture \"{sprite}\" was released before it was drawn.");
            return 0;
        }
        uint id;
        fixed (byte* first = pixels)
            id = Rlgl.LoadTexture(first, width, height, PixelFormat.UncompressedR8G8B8A8, mipmapCount: 1);
        int levels;
        Rlgl.GenTextureMipmaps(id, width, height, PixelFormat.UncompressedR8G8B8A8, &levels);
        Gl.SetTextureSampling(id, repeats, hasMipmaps: true);
        return id;
    }

    void FreeUnusedSince(int frame)
    {
        _meshes.FreeUnusedSince(frame);
        _sprites.FreeUnusedSince(frame);
        _temporaryTargets.FreeUnusedSince(frame);
    }

    public void Dispose()
    {
        FreeUnusedSince(int.MaxValue); // Frees everything.
        foreach (var (texture, target) in _targets)
        {
            target.Free();
            texture.TextureId = 0;
        }
        _targets.Clear();
    }

    sealed class ResourceCache<TKey, TResource>(Func<TKey, TResource> create, Action<TResource> free)
    {
        readonly Dictionary<TKey, (TResource Resource, int LastUse)> _resources = [];

        public TResource GetOrCreate(TKey key, int frame)
        {
            var resource = _resources.TryGetValue(key, out var cached) ? cached.Resource : create(key);
            _resources[key] = (resource, frame);
            return resource;
        }

        public void FreeUnusedSince(int frame)
        {
            foreach (var (key, (resource, lastUse)) in _resources)
            {
                if (lastUse >= frame)
                    continue;
                free(resource);
                _resources.Remove(key);
            }
        }
    }
}
