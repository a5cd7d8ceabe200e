namespace Korvo.Engine;

using System.Runtime.InteropServices;

/// <summary>Restores the OpenGL state that raylib expects, after Skia has changed it.</summary>
internal static unsafe class GlState
{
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
    public static string GetRendererName() =>
        Marshal.PtrToStringUTF8(
            GetString(
                0x1F01 /* GL_RENDERER */
            )
        ) ?? "";

    public static void RestoreDefaults()
    {
        BindFramebuffer(
            0x8D40 /* GL_FRAMEBUFFER */
            ,
            0
        );
        for (uint unit = 0; unit < 8; unit++)
            BindSampler(unit, 0); // Otherwise Skia's samplers would override the filters of textures.
        ActiveTexture(
            0x84C0 /* GL_TEXTURE0 */
        );
        BindVertexArray(0);
        BindBuffer(
            0x8892 /* GL_ARRAY_BUFFER */
            ,
            0
        );
        BindBuffer(
            0x8893 /* GL_ELEMENT_ARRAY_BUFFER */
            ,
            0
        );
        UseProgram(0);
        PixelStore(
            0x0CF5 /* GL_UNPACK_ALIGNMENT */
            ,
            1
        );
        PixelStore(
            0x0CF2 /* GL_UNPACK_ROW_LENGTH */
            ,
            0
        );
        Disable(
            0x0B90 /* GL_STENCIL_TEST */
        );
        Disable(
            0x0C11 /* GL_SCISSOR_TEST */
        );
        Disable(
            0x8DB9 /* GL_FRAMEBUFFER_SRGB */
        );
        Enable(
            0x0B44 /* GL_CULL_FACE */
        );
        Enable(
            0x0BE2 /* GL_BLEND */
        );
        BlendEquation(
            0x8006 /* GL_FUNC_ADD */
        );
        BlendFunc(
            0x0302 /* GL_SRC_ALPHA */
            ,
            0x0303 /* GL_ONE_MINUS_SRC_ALPHA */
        );
        DepthMask(1);
        ColorMask(1, 1, 1, 1);
        FrontFace(
            0x0901 /* GL_CCW */
        );
    }
}
