global using System;
global using System.Collections.Generic;
global using System.Numerics;
global using Engine;
// The window library has types with the same names.
global using BlendMode = Engine.BlendMode;
global using Color = Engine.Color;
global using DrawCall = Engine.DrawCall;
