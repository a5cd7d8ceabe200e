namespace Korvo.Engine;

using System.Runtime.InteropServices;
using Raylib_cs;

/// <summary>The few OpenGL functions that raylib loads but does not offer. They exist once a window is open.</summary>
static unsafe class Gl
{
    static readonly nint Library = NativeLibrary.Load("raylib", typeof(Raylib).Assembly, null);

    static readonly delegate* unmanaged<uint, uint, void> BindSampler = (delegate* unmanaged<uint, uint, void>)Find("glBindSampler");
    static readonly delegate* unmanaged<uint, void> DisableSwitch = (delegate* unmanaged<uint, void>)Find("glDisable");
    static readonly delegate* unmanaged<uint, uint, uint, uint, void> BlendFunc = (delegate* unmanaged<uint, uint, uint, uint, void>)Find("glBlendFuncSeparate");
    static readonly delegate* unmanaged<uint, void> BlendEquation = (delegate* unmanaged<uint, void>)Find("glBlendEquation");
    static readonly delegate* unmanaged<uint, int, void> PixelStore = (delegate* unmanaged<uint, int, void>)Find("glPixelStorei");
    static readonly delegate* unmanaged<uint, void> FrontFace = (delegate* unmanaged<uint, void>)Find("glFrontFace");
    static readonly delegate* unmanaged<uint, uint, void> BindBuffer = (delegate* unmanaged<uint, uint, void>)Find("glBindBuffer");
    static readonly delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void> Blit =
        (delegate* unmanaged<int, int, int, int, int, int, int, int, uint, uint, void>)Find("glBlitFramebuffer");

    // raylib keeps each function's address in a variable of this name
    static nint Find(string function) => *(nint*)NativeLibrary.GetExport(Library, "glad_" + function);

    const uint Zero = 0, One = 1, SourceAlpha = 0x302, OneMinusSourceAlpha = 0x303;

    /// <summary>Covers what is behind by the alpha of what is drawn. The alpha there stays as it was, or grows if <paramref name="alphaCounts"/>.</summary>
    public static void BlendOver(bool alphaCounts) => BlendFunc(SourceAlpha, OneMinusSourceAlpha, alphaCounts ? One : Zero, alphaCounts ? OneMinusSourceAlpha : One);
    public static void BlendAdd() => BlendFunc(One, One, Zero, One);

    public static void CopyDepth(GpuPicture from, GpuPicture to) => Copy(from, to.BufferId, 0x100);
    public static void CopyToWindow(GpuPicture from) => Copy(from, 0, 0x4000);

    static void Copy(GpuPicture from, uint to, uint what)
    {
        Rlgl.BindFramebuffer(0x8CA8, from.BufferId);
        Rlgl.BindFramebuffer(0x8CA9, to);
        Blit(0, 0, from.Width, from.Height, 0, 0, from.Width, from.Height, what, 0x2600);
    }

    /// <summary>Puts everything back that Skia changes and raylib takes for granted.</summary>
    public static void RestoreAfterSkia()
    {
        for (uint unit = 0; unit < 8; unit++) BindSampler(unit, 0); // else Skia's filters count for our textures
        Rlgl.ActiveTextureSlot(0);
        Rlgl.DisableVertexArray();
        BindBuffer(0x8892, 0);
        BindBuffer(0x8893, 0);
        BindBuffer(0x88EC, 0); // pixel unpack
        Rlgl.DisableShader();
        PixelStore(0x0CF5, 4);
        PixelStore(0x0CF2, 0);
        Rlgl.EnableDepthMask();
        DisableSwitch(0x0B90); // stencil
        Rlgl.DisableScissorTest();
        Rlgl.ColorMask(true, true, true, true);
        Rlgl.EnableBackfaceCulling();
        FrontFace(0x0901);
        Rlgl.EnableColorBlend();
        BlendEquation(0x8006);
        BlendFunc(SourceAlpha, OneMinusSourceAlpha, SourceAlpha, OneMinusSourceAlpha);
    }
}
