/*
 * Sets OpenGL back to fixed values through function pointers, and reads the graphics card's name.
 * The pointers are looked up by name when the class is first used, so an OpenGL context must
 * already be current then. UiSurface calls RestoreDefaults after creating Skia's context and after
 * each flush of Skia's drawing, before raylib draws again. Nothing is saved beforehand: the values
 * are constants, not what was set before Skia ran.
 */
namespace Korvo.Engine;

using System.Runtime.InteropServices;

/// <summary>Restores the OpenGL state that raylib expects, after Skia has changed it.</summary>
internal static unsafe class GlState
{
    const uint Renderer = 0x1F01;
    const uint Framebuffer = 0x8D40;
    const uint FirstTextureUnit = 0x84C0;
    const uint ArrayBuffer = 0x8892;
    const uint ElementArrayBuffer = 0x8893;
    const uint UnpackAlignment = 0x0CF5;
    const uint UnpackRowLength = 0x0CF2;
    const uint StencilTest = 0x0B90;
    const uint ScissorTest = 0x0C11;
    const uint FramebufferSrgb = 0x8DB9;
    const uint CullFace = 0x0B44;
    const uint Blend = 0x0BE2;
    const uint FuncAdd = 0x8006;
    const uint SourceAlpha = 0x0302;
    const uint OneMinusSourceAlpha = 0x0303;
    const uint Counterclockwise = 0x0901;

    static readonly delegate* unmanaged<uint, void> Enable = (delegate* unmanaged<uint, void>)
        Gl.GetFunctionAddress("glEnable");
    static readonly delegate* unmanaged<uint, void> Disable = (delegate* unmanaged<uint, void>)
        Gl.GetFunctionAddress("glDisable");
    static readonly delegate* unmanaged<uint, int, void> PixelStore = (delegate* unmanaged<uint, int, void>)
        Gl.GetFunctionAddress("glPixelStorei");
    static readonly delegate* unmanaged<uint, void> ActiveTexture = (delegate* unmanaged<uint, void>)
        Gl.GetFunctionAddress("glActiveTexture");
    static readonly delegate* unmanaged<uint, void> BindVertexArray = (delegate* unmanaged<uint, void>)
        Gl.GetFunctionAddress("glBindVertexArray");
    static readonly delegate* unmanaged<uint, uint, void> BindBuffer = (delegate* unmanaged<uint, uint, void>)
        Gl.GetFunctionAddress("glBindBuffer");
    static readonly delegate* unmanaged<uint, uint, void> BindFramebuffer = (delegate* unmanaged<uint, uint, void>)
        Gl.GetFunctionAddress("glBindFramebuffer");
    static readonly delegate* unmanaged<uint, uint, void> BindSampler = (delegate* unmanaged<uint, uint, void>)
        Gl.GetFunctionAddress("glBindSampler");
    static readonly delegate* unmanaged<uint, void> UseProgram = (delegate* unmanaged<uint, void>)
        Gl.GetFunctionAddress("glUseProgram");
    static readonly delegate* unmanaged<uint, uint, void> BlendFunc = (delegate* unmanaged<uint, uint, void>)
        Gl.GetFunctionAddress("glBlendFunc");
    static readonly delegate* unmanaged<uint, void> BlendEquation = (delegate* unmanaged<uint, void>)
        Gl.GetFunctionAddress("glBlendEquation");
    static readonly delegate* unmanaged<uint, void> FrontFace = (delegate* unmanaged<uint, void>)
        Gl.GetFunctionAddress("glFrontFace");
    static readonly delegate* unmanaged<byte, void> DepthMask = (delegate* unmanaged<byte, void>)
        Gl.GetFunctionAddress("glDepthMask");
    static readonly delegate* unmanaged<byte, byte, byte, byte, void> ColorMask = (delegate* unmanaged<
        byte,
        byte,
        byte,
        byte,
        void>)
        Gl.GetFunctionAddress("glColorMask");
    static readonly delegate* unmanaged<uint, nint> GetString = (delegate* unmanaged<uint, nint>)
        Gl.GetFunctionAddress("glGetString");

    /// <summary>The name of the graphics card, as reported by its driver.</summary>
    public static string GetRendererName() => Marshal.PtrToStringUTF8(GetString(Renderer)) ?? "";

    /// <summary>
    /// Leaves the viewport alone, so a caller that let Skia draw must set it afterwards, as
    /// UiSurface does.
    /// </summary>
    public static void RestoreDefaults()
    {
        const uint maxTextureUnits = 8; // More than raylib and the game's shaders use.
        // Framebuffer 0 is the window's own; Skia has been drawing into a texture.
        BindFramebuffer(Framebuffer, 0);
        for (uint unit = 0; unit < maxTextureUnits; unit++)
            BindSampler(unit, 0); // Otherwise Skia's samplers would override the filters of textures.
        // Takes an enum value counted from 0x84C0, unlike BindSampler, which takes the plain index
        // from 0.
        ActiveTexture(FirstTextureUnit);
        // Must come before the buffers: the element array binding belongs to the bound vertex
        // array, which would otherwise lose its index buffer.
        BindVertexArray(0);
        BindBuffer(ArrayBuffer, 0);
        BindBuffer(ElementArrayBuffer, 0);
        UseProgram(0);
        // Rows of pixels are read without padding. With an alignment of 4, a row of 5 bytes would
        // be taken for 8.
        PixelStore(UnpackAlignment, 1);
        // With 0, the row length is the width of the uploaded image.
        PixelStore(UnpackRowLength, 0);
        Disable(StencilTest);
        Disable(ScissorTest);
        Disable(FramebufferSrgb);
        Enable(CullFace);
        Enable(Blend);
        BlendEquation(FuncAdd);
        // For colours not multiplied by alpha; UiSurface switches to premultiplied blending for
        // its own texture.
        BlendFunc(SourceAlpha, OneMinusSourceAlpha);
        // The masks also apply to clearing: without depth writing, the depth buffer would keep its
        // old content.
        DepthMask(1);
        ColorMask(1, 1, 1, 1);
        // Decides which side CullFace removes.
        FrontFace(Counterclockwise);
    }
}
