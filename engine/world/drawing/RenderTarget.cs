namespace Korvo.Engine;

using Raylib_cs;

/// <summary>A framebuffer with colours and depth, or with depth only for shadows.</summary>
sealed unsafe class RenderTarget
{
    /// <summary>Creates a target. If another one was bound, it must be bound again afterwards.</summary>
    public RenderTarget(int width, int height, bool onlyDepth = false)
    {
        Width = width;
        Height = height;
        BufferId = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(BufferId);

        // Only shadows are read by shaders. Other depths can be in a renderbuffer.
        uint depth = Rlgl.LoadTextureDepth(width, height, useRenderBuffer: !onlyDepth);
        Rlgl.FramebufferAttach(
            BufferId,
            depth,
            FramebufferAttachType.Depth,
            onlyDepth ? FramebufferAttachTextureType.Texture2D : FramebufferAttachTextureType.Renderbuffer,
            mipLevel: 0
        );

        if (onlyDepth)
            TextureId = depth;
        else
        {
            TextureId = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, mipmapCount: 1);
            // A repeated texture would make the antialiasing mix opposite edges, and be slower with software OpenGL.
            Gl.SetTextureSampling(TextureId, repeats: false);
            Rlgl.FramebufferAttach(
                BufferId,
                TextureId,
                FramebufferAttachType.ColorChannel0,
                FramebufferAttachTextureType.Texture2D,
                mipLevel: 0
            );
        }

        if (!Rlgl.FramebufferComplete(BufferId))
            throw new WindowException("The game cannot be drawn: this computer's OpenGL cannot draw into textures.");
        Rlgl.DisableFramebuffer();
    }

    public int Width { get; }
    public int Height { get; }
    public uint TextureId { get; }
    public uint BufferId { get; }

    public void Bind()
    {
        Rlgl.EnableFramebuffer(BufferId);
        Rlgl.Viewport(0, 0, Width, Height);
    }

    public void Free()
    {
        // This also frees the depth buffer. For shadows, that is the texture, and freeing it again has no effect.
        Rlgl.UnloadFramebuffer(BufferId);
        Rlgl.UnloadTexture(TextureId);
    }
}
