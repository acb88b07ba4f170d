using System.Globalization;

namespace Veltrix.Avatars;

public partial class AvatarData
{
    public partial class InstanceInfo
    {
        /// <summary>What holds the things that the figure wore before; they are let go when the new ones are there.</summary>
        private readonly List<AssetLoader> mFormerLoaders = [];

        /// <summary>The record stands for one that the services have, but could not tell.</summary>
        internal bool pIsMadeUp { get; private set; }

        /// <summary>The first part of a type that the record has.</summary>
        public AvatarDataPart? FindPart(string inType)
        {
            foreach (AvatarDataPart part in mInstance?.Part ?? [])
            {
                if (part.IsType(inType))
                {
                    return part;
                }
            }
            return null;
        }

        /// <summary>Hears of the figure's record, and of the end of its savings.</summary>
        public void ServiceEventHandler(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
        {
            if (!inEvent.IsFinal())
            {
                return;
            }
            if (inType == AvatarService.SET_AVATAR)
            {
                mSaveCount--;
                OnSaved(isAnswered: inObject is SetAvatarResult);
            }
            else if (inType == AvatarService.GET_AVATAR_BY_USER_ID)
            {
                Take(inEvent, inObject as AvatarData);
            }
            else if (inType == AvatarService.GET_AVATAR && this == pInstanceInfo)
            {
                Take(inEvent, inObject as AvatarData);
                if (UserInfo.pInstance is { } user)
                {
                    DataCache.Set(user.UserID + CACHED, mInstance);
                    AvatarData.ServiceEventHandler(AvatarService.GET_AVATAR_BY_USER_ID, ServiceEvent.COMPLETE, 1f, mInstance, user.UserID);
                }
            }
        }

        /// <summary>Fetches what the record names, and dresses the figure in it.</summary>
        public void LoadBundlesAndUpdateAvatar()
        {
            VlxDebug.Assert(mAvatar != null, "LoadBundlesAndUpdateAvatar -- AVATAR REFERENCe iS NULL!");
            if (mLoading)
            {
                VlxDebug.LogError("ERROR: ATTEMPTING TO START A LOAD ON AN INSTANCE THAT IS CURRENTLY LOADING!");
                return;
            }
            Begin();
            OnLoadBundlesAndUpdateAvatar();
        }

        public void BundleLoadEventHandler(AssetLoader? inLoader, ResourceLoadEvent inEvent, float inProgress, object? userData)
        {
            // A load that was overtaken tells nothing about the present one.
            if (inEvent.IsFinal() && inLoader == mBundleLoader)
            {
                Dress();
                ReleaseFormer();
            }
        }

        /// <summary>Whether the record is of the present version, or at least of its first number.</summary>
        public bool CheckVersion(bool majorOnly) =>
            FindPart(VERSION_PART_TYPE) is { Offsets.Length: > 0 } part && part.GetVersion() is var version && version.X == VERSION.X && (majorOnly || version == VERSION);

        public void SetVersion(Vector3 inVersion) => FindPart(VERSION_PART_TYPE)?.SetVersion(inVersion);

        public Vector3 GetVersion() => FindPart(VERSION_PART_TYPE)?.GetVersion() ?? default;

        /// <summary>Lets go of all that was loaded for the figure. What is still on its way is not wanted any more.</summary>
        public void Release()
        {
            mLoading = mTexturesReady = false;
            foreach (string picture in (ReadOnlySpan<string>)[mMoodTextureURL, mCountryTextureURL])
            {
                if (picture.Length > 0)
                {
                    ResourceManager.Unload(picture, false);
                }
            }
            mMoodTextureURL = mCountryTextureURL = "";
            UnloadBundleData();
        }

        public void UnloadBundleData()
        {
            ReleaseFormer();
            mBundleLoader?.Unload(DATA_LOCATION);
            mBundleLoader = null;
            mAssetsToDownload.Clear();
            mCustomAvatarState?.RemoveAllTextureProperty();
        }

        /// <summary>Writes all that the record names into the log.</summary>
        public void DumpData()
        {
            EngineLog.Info(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> Begin Dump <<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<");
            foreach (AvatarDataPart part in mInstance?.Part ?? [])
            {
                Array.ForEach(part.Geometries ?? [], static name => EngineLog.Info("================>>>>> PART GEO: " + name));
                Array.ForEach(part.Textures ?? [], static name => EngineLog.Info("================>>>>> PART TEX: " + name));
                Array.ForEach(part.Offsets ?? [], static offset => EngineLog.Info(string.Create(CultureInfo.InvariantCulture, $"================>>>>> PART OFF: {offset.X},{offset.Y}")));
            }
            EngineLog.Info(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> End Dump <<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<<");
        }

        internal void Begin()
        {
            mLoading = true;
            mBundlesReady = mTexturesReady = false;
        }

        internal void OnLoadBundlesAndUpdateAvatar()
        {
            if (AvAvatar.pObject == null)
            {
                AvAvatar.SpawnAvatar();
            }
            if (this == pInstanceInfo && mAvatar == null)
            {
                mAvatar = AvAvatar.pObject;
            }
            if (mInstance is null && !mMergeWithDefault)
            {
                VlxDebug.Log("WEB SERVICE CALL GetAvatarData RETURNED NO DATA!!!");
                mInstance = new AvatarData(VERSION);
                mLoading = false;
                mBundlesReady = true;
                return;
            }
            mInstance ??= CreateDefault(Gender.Unknown);
            // New players have a version and nothing else. They begin as their gender does.
            bool isBeginning = mInstance.Part is not { Length: > 1 };
            if (mMergeWithDefault && !isBeginning)
            {
                Merge(mInstance, CreateDefault(Gender.Unknown));
            }
            if (isBeginning || !CheckVersion(majorOnly: true))
            {
                MakeDefault(mInstance);
            }
            LoadBundles();
        }

        /// <summary>Keeps what was fetched for one part, until the figure is dressed anew.</summary>
        internal void Keep(AssetLoader loader) => mFormerLoaders.Add(loader);

        /// <summary>Fetches what the record names.</summary>
        private void LoadBundles()
        {
            AddBundles(mInstance!, mAssetsToDownload);
            if (mAssetsToDownload.Count == 0)
            {
                VlxDebug.Log("WEB SERVICE CALL GetAvatarData SHOWS NO DOWNLOAD!!");
                Dress();
                return;
            }
            if (mBundleLoader is not null)
            {
                mFormerLoaders.Add(mBundleLoader);
            }
            mBundleLoader = new AssetLoader();
            mBundleLoader.Load([.. mAssetsToDownload], DATA_LOCATION, BundleLoadEventHandler, dontDestroy: true);
        }

        private void ReleaseFormer()
        {
            mFormerLoaders.ForEach(static loader => loader.Unload(DATA_LOCATION));
            mFormerLoaders.Clear();
        }

        private void Take(ServiceEvent result, AvatarData? record)
        {
            if (!mLoading)
            {
                return;
            }
            record = WithChoice(record, isKnown: result != ServiceEvent.ERROR);
            pIsMadeUp = result == ServiceEvent.ERROR;
            if (pIsMadeUp)
            {
                VlxDebug.LogError("WEB SERVICE CALL GetAvatarData FAILED!!!");
            }
            mInitializedFromPreviousSave = record is not null;
            mInstance = record;
            if (mInstance is null)
            {
                mInstance = CreateDefault(Gender.Unknown);
                // Others see it under the player's name once it is saved.
                mInstance.SetUserNameToDisplayName = true;
            }
            OnLoadBundlesAndUpdateAvatar();
        }

        /// <summary>All has arrived that will: what is missing is left out.</summary>
        private void Dress()
        {
            mBundlesReady = mTexturesReady = true;
            mLoading = false;
            UpdateAvatar();
            if (this == pInstanceInfo)
            {
                SetDontDestroyOnBundles(true);
            }
            if (mSave)
            {
                mSave = false;
                Save();
            }
        }
    }
}
