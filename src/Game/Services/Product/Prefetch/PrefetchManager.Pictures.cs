/*
 * Gives the picture and hint steps empty bodies, so calling them does nothing.
 */
namespace Veltrix.Product;

public partial class PrefetchManager
{
    private void BeginPictures() { }
    private void RotatePictures(float seconds) { }
    private void ShowHints() { }
}
