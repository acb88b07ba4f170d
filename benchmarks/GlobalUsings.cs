global using System;
global using System.Collections.Generic;
global using System.IO;
global using System.Linq;
global using System.Numerics;
global using BenchmarkDotNet.Attributes;
global using Engine;
global using Support;
