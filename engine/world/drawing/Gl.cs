namespace Korvo.Engine;

using System.Runtime.InteropServices;
using Raylib_cs;
using unsafe BlendFunction = delegate* unmanaged<uint, uint, uint, uint, void>;
using unsafe BlitFunction = delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>;
using unsafe FlushFunction = delegate* unmanaged<void>;

/// <summary>
/// OpenGL functions that raylib loads but does not make public. They are available once a window is open.
/// </summary>
static unsafe class Gl
{
    const uint Zero = 0;
    const uint One = 1;
    const uint SourceAlpha = 0x302;
    const uint OneMinusSourceAlpha = 0x303;
    const uint ReadBuffer = 0x8CA8;
    const uint DrawBuffer = 0x8CA9;
    const uint Depth = 0x100;
    const uint Colors = 0x4000;
    const uint Nearest = 0x2600;

    static readonly nint Library = NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null);

    static readonly BlendFunction BlendFunc = (BlendFunction)GetFunctionAddress("glBlendFuncSeparate");
    static readonly BlitFunction Blit = (BlitFunction)GetFunctionAddress("glBlitFramebuffer");
    static readonly FlushFunction FlushNow = (FlushFunction)GetFunctionAddress("glFlush");

    // raylib stores the address of each function in a variable with this name.
    public static nint GetFunctionAddress(string name) => *(nint*)NativeLibrary.GetExport(Library, "glad_" + name);

    /// <summary>Lets OpenGL start on all commands so far, without waiting for them to finish.</summary>
    public static void Flush() => FlushNow();

    /// <summary>
    /// Selects alpha blending. The alpha of the render target only changes if <paramref name="writeAlpha"/> is true.
    /// </summary>
    public static void SetAlphaBlendFunction(bool writeAlpha) =>
        BlendFunc(SourceAlpha, OneMinusSourceAlpha, writeAlpha ? One : Zero, writeAlpha ? OneMinusSourceAlpha : One);

    public static void SetAdditiveBlendFunction() => BlendFunc(One, One, Zero, One);

    public static void CopyDepth(RenderTarget from, RenderTarget to) =>
        CopyDepth(from, to, 0, 0, from.Width, from.Height);

    /// <summary>Copies a rectangle to the same position in the other target.</summary>
    public static void CopyDepth(RenderTarget from, RenderTarget to, int left, int bottom, int right, int top) =>
        CopyPixels(from, to.BufferId, Depth, left, bottom, right, top);

    /// <param name="to">Null for the window.</param>
    public static void CopyColors(RenderTarget from, RenderTarget to) =>
        CopyPixels(from, to?.BufferId ?? 0, Colors, 0, 0, from.Width, from.Height);

    /// <summary>Enables linear filtering for a texture, and sets whether it is repeated beyond its edges.</summary>
    public static void SetTextureSampling(uint texture, bool repeats, bool hasMipmaps = false)
    {
        const int magFilter = 0x2800;
        const int minFilter = 0x2801;
        const int wrapS = 0x2802;
        const int wrapT = 0x2803;
        const int linear = 0x2601;
        const int linearMipmapNearest = 0x2701;
        const int repeat = 0x2901;
        const int clampToEdge = 0x812F;
        Rlgl.TextureParameters(texture, magFilter, linear);
        Rlgl.TextureParameters(texture, minFilter, hasMipmaps ? linearMipmapNearest : linear);
        Rlgl.TextureParameters(texture, wrapS, repeats ? repeat : clampToEdge);
        Rlgl.TextureParameters(texture, wrapT, repeats ? repeat : clampToEdge);
    }

    static void CopyPixels(RenderTarget from, uint to, uint buffers, int left, int bottom, int right, int top)
    {
        Rlgl.BindFramebuffer(ReadBuffer, from.BufferId);
        Rlgl.BindFramebuffer(DrawBuffer, to);
        Blit(left, bottom, right, top, left, bottom, right, top, buffers, Nearest);
    }
}
